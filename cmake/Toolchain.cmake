set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_CXX_FLAGS_RELEASE "-O2")
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")

option(PLORX_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

# The package manager dates its files back, so ninja would take what it has updated for old. That is
# why each command that reads headers of the system names the state of their packages.
set(status /var/lib/dpkg/status)
if(EXISTS ${status})
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${status} tools/packages.txt)
  file(STRINGS tools/packages.txt packages REGEX "^clang|-dev$|^protobuf")
  execute_process(COMMAND dpkg-query --show libc6-dev linux-libc-dev libstdc++-*-dev ${packages}
    OUTPUT_VARIABLE versions ERROR_QUIET)
  string(MD5 versions "${versions}")
endif()
set(PLORX_ENV ${CMAKE_COMMAND} -E env PACKAGES=${versions})

# Several checkouts of this project share one compiler cache, so no path may enter its keys. What a
# compiler has read is looked at after it has run (DEPEND): a header that was written meanwhile, as by
# a rebase, keeps the result out of the cache.
set(CMAKE_CXX_COMPILER_LAUNCHER ${PLORX_ENV})
find_program(CCACHE ccache)
if(CCACHE)
  list(APPEND CMAKE_CXX_COMPILER_LAUNCHER CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
    CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Programs that load at a fixed address need no table of relocations, and an archive only names its
# objects: both keep the build folder small.
add_compile_options(-fno-pie)
add_link_options(-no-pie)
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <LINK_FLAGS> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <LINK_FLAGS> <OBJECTS>")

# Same bits in a battle on every machine: no fused multiply-add, never fast-math.
add_compile_options(-ffp-contract=off)

# Flags of our own code only; generated code is compiled without them.
add_library(plorx_warnings INTERFACE)
# The standard library's own stable_sort calls what it has deprecated.
target_compile_options(plorx_warnings INTERFACE
  -Wall -Wextra -Werror -Wno-missing-field-initializers -Wno-deprecated-declarations)
add_library(plorx_flags INTERFACE)
target_link_libraries(plorx_flags INTERFACE plorx_warnings)
if(PLORX_SANITIZE)
  # A null pointer is caught as a crash anyway; a check at each use of a pointer only adds code.
  target_compile_options(plorx_flags INTERFACE
    -fsanitize=address,undefined -fno-sanitize=alignment,null -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  # What is read from an empty optional, or of an empty vector, the sanitizers do not see.
  add_compile_definitions(_GLIBCXX_ASSERTIONS)
  add_link_options(-fsanitize=address,undefined)
endif()
