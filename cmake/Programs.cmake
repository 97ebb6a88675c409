# The programs beside the game's library. Each is a folder of sources.
function(program name folder)
  sources(files ${folder})
  if(files)
    add_executable(${name} ${files})
    target_precompile_headers(${name} PRIVATE <cmake/Prelude.h>)
    target_link_libraries(${name} PRIVATE ${ARGN})
  endif()
endfunction()
program(dorvalune-pack engine/tools/pack engine)
program(dorvalune-look engine/tools/look engine PkgConfig::SDL PkgConfig::GLES)

# The sample's pictures are part of every build, so this one draws them quickly in each: without the engine's library
# and its sanitizers.
sources(draw_sources sample/tools)
add_executable(dorvalune-draw ${draw_sources} engine/render/Packer.cpp engine/render/PictureFiles.cpp)
target_compile_options(dorvalune-draw PRIVATE -O2 -fno-sanitize=all)
target_link_options(dorvalune-draw PRIVATE -fno-sanitize=all)
target_precompile_headers(dorvalune-draw PRIVATE <cmake/Prelude.h>)
target_link_libraries(dorvalune-draw
  PRIVATE PkgConfig::PUGIXML PkgConfig::LZ4 OpenSSL::Crypto Freetype::Freetype PNG::PNG JPEG::JPEG ZLIB::ZLIB)
program(dorvalune-tables sample/data/tool engine)
program(dorvalune-sounds sample/sounds/tool engine)

# The stand-in for the game's servers: a program, and a library that tests start in their own process.
sources(server_sources devserver)
list(FILTER server_sources EXCLUDE REGEX "/main\\.cpp$")
library(devserver_code ${server_sources})
target_precompile_headers(devserver_code PRIVATE <cmake/Prelude.h> <sstream>)
target_link_libraries(devserver_code PRIVATE PkgConfig::WEBSOCKETS OpenSSL::Crypto Threads::Threads)
# Linked whole: nothing names the sources of its subsystems, they announce themselves.
add_library(devserver INTERFACE)
target_link_libraries(devserver INTERFACE $<LINK_LIBRARY:WHOLE_ARCHIVE,devserver_code>)
add_executable(dorvalune-server devserver/main.cpp)
target_link_libraries(dorvalune-server PRIVATE devserver)

program(dorvalune engine/host gallery PkgConfig::SDL PkgConfig::GLES)

# All that ./play needs.
add_custom_target(game_program DEPENDS dorvalune dorvalune-server sample_assets)

# Measures scenes: the engine's, and the game's.
program(dorvalune-bench "engine/bench;tests/bench/scenes" desktop PkgConfig::SDL PkgConfig::GLES)
add_dependencies(dorvalune-bench sample_assets)
program(dorvalune-bench-whole tests/bench/whole gallery devserver PkgConfig::SDL PkgConfig::GLES)
add_dependencies(dorvalune-bench-whole sample_assets)
