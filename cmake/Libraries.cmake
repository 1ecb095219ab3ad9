find_package(PkgConfig REQUIRED)
find_package(Protobuf REQUIRED)
find_package(Threads REQUIRED)

# plorx_package(NAME MODULE...): a pkg-config package under one short name.
function(plorx_package name)
  pkg_check_modules(${name} REQUIRED IMPORTED_TARGET ${ARGN})
  add_library(lib_${name} INTERFACE)
  target_link_libraries(lib_${name} INTERFACE PkgConfig::${name})
endfunction()

plorx_package(sdl sdl2 SDL2_image SDL2_ttf SDL2_mixer)
plorx_package(wayland wayland-client)
plorx_package(curl libcurl)
plorx_package(zip libzip)
plorx_package(sqlite sqlite3)
plorx_package(pugixml pugixml)
plorx_package(nlohmann nlohmann_json)
plorx_package(fmt fmt)
plorx_package(fluidsynth fluidsynth)

add_library(lib_asio INTERFACE)
# This version of asio does not know by itself that clang has coroutines.
target_compile_definitions(lib_asio INTERFACE ASIO_STANDALONE ASIO_HAS_CO_AWAIT ASIO_HAS_STD_COROUTINE)
target_link_libraries(lib_asio INTERFACE Threads::Threads)
