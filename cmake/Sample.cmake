# The sample world, from which ./play runs the game. Its pictures are drawn here, from sample/art/: each folder becomes
# an atlas, but for "kit" (shapes that all of them use), "figures" and "pictures" (single files).
set(assets ${CMAKE_BINARY_DIR}/world/assets)
file(GLOB kit CONFIGURE_DEPENDS sample/art/kit/*.shape)
file(GLOB folders CONFIGURE_DEPENDS LIST_DIRECTORIES true sample/art/*)
set(made)
function(draw name scripts)
  set(stamp ${CMAKE_BINARY_DIR}/art/${name}.stamp)
  add_custom_command(OUTPUT ${stamp} DEPENDS dorvalune-draw ${kit} ${scripts}
    COMMAND dorvalune-draw ${assets} ${kit} ${scripts} ${ARGN}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp} COMMENT "Drawing ${name}" VERBATIM)
  set(made ${made} ${stamp} PARENT_SCOPE)
endfunction()
foreach(folder ${folders})
  get_filename_component(name ${folder} NAME)
  file(GLOB scripts CONFIGURE_DEPENDS ${folder}/*.shape)
  if(name STREQUAL "kit" OR NOT scripts)
    continue()
  elseif(name STREQUAL "figures" OR name STREQUAL "pictures")
    foreach(script ${scripts})
      get_filename_component(stem ${script} NAME_WE)
      draw(${name}-${stem} ${script})
    endforeach()
  elseif(name MATCHES "Lan$")  # an atlas for each language, whose code the scripts know as $language
    foreach(code RANGE 5)
      set(language ${CMAKE_BINARY_DIR}/art/language${code}.shape)
      file(CONFIGURE OUTPUT ${language} CONTENT "let language=${code}\n")
      draw(${name}${code} "${language};${scripts}" --atlas ${name}${code})
    endforeach()
  else()
    draw(${name} "${scripts}" --atlas ${name})
  endif()
endforeach()

# The tables, written shortly: those that the game ships with, and what the game server's stand-in knows.
foreach(folder data server)
  file(GLOB tables CONFIGURE_DEPENDS sample/${folder}/*.table)
  set(out ${assets})
  if(folder STREQUAL "server")
    set(out ${CMAKE_BINARY_DIR}/world/server)
  endif()
  set(stamp ${CMAKE_BINARY_DIR}/world/${folder}.stamp)
  add_custom_command(OUTPUT ${stamp} DEPENDS dorvalune-tables ${tables}
    COMMAND dorvalune-tables ${out} ${tables}
    COMMAND ${CMAKE_COMMAND} -E touch ${stamp} COMMENT "Writing the tables of sample/${folder}" VERBATIM)
  list(APPEND made ${stamp})
endforeach()

file(GLOB scores CONFIGURE_DEPENDS sample/sounds/*.score)
set(stamp ${CMAKE_BINARY_DIR}/world/sounds.stamp)
add_custom_command(OUTPUT ${stamp} DEPENDS dorvalune-sounds ${scores}
  COMMAND dorvalune-sounds ${assets} ${scores}
  COMMAND ${CMAKE_COMMAND} -E touch ${stamp} COMMENT "Playing the sounds" VERBATIM)
list(APPEND made ${stamp})

# The documents, for each language by its number.
set(sides zh zh en en en zh)
foreach(document Agreement PrivacyPolicy TownNews)
  foreach(language RANGE 5)
    list(GET sides ${language} side)
    configure_file(sample/documents/${document}.${side}.html ${assets}/${document}Lan${language}.html COPYONLY)
  endforeach()
endforeach()

# Everything else lies ready.
file(GLOB files CONFIGURE_DEPENDS sample/data/*.json sample/fonts/*.*)
foreach(file ${files})
  get_filename_component(name ${file} NAME)
  add_custom_command(OUTPUT ${assets}/${name} DEPENDS ${file}
    COMMAND ${CMAKE_COMMAND} -E copy ${file} ${assets}/${name} VERBATIM)
  list(APPEND made ${assets}/${name})
endforeach()
add_custom_target(sample_assets DEPENDS ${made})
