# The programs beside the game's library. Each is a folder of sources.
function(program name folder)
  sources(files ${folder})
  if(files)
    add_executable(${name} ${files})
    target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/Prelude.h)
    target_link_libraries(${name} PRIVATE ${ARGN})
  endif()
endfunction()
