# The libraries' headers that nearly every source reads are compiled once. None of our own is among
# them, so the walls between folders stand and a change of ours never rebuilds them.

# CMake's own options name the header by its full path, which would give each checkout keys of its
# own in the compiler cache.
if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
  set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
endif()

# plorx_header_set(NAME HEADERS ... [OPTIONS ...])
function(plorx_header_set name)
  cmake_parse_arguments(arg "" "" "HEADERS;OPTIONS" ${ARGN})
  add_library(flags_${name} INTERFACE)
  target_link_libraries(flags_${name} INTERFACE plorx_flags)
  target_compile_options(flags_${name} INTERFACE ${arg_OPTIONS})
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/headers_${name}.cpp CONTENT "")
  add_library(headers_${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/headers_${name}.cpp)
  target_link_libraries(headers_${name} PRIVATE flags_${name})
  set_target_properties(headers_${name} PROPERTIES CXX_COMPILER_LAUNCHER "${PLORX_ENV};${CMAKE_SOURCE_DIR}/cmake/precompile")
  list(TRANSFORM arg_HEADERS REPLACE "(.+)" "<\\1>")
  target_precompile_headers(headers_${name} PRIVATE ${arg_HEADERS})
endfunction()

# plorx_compile(TARGET [SET]): our flags and one of the sets below, or `none` where a library brings definitions of its own.
function(plorx_compile target)
  set(name common)
  if(ARGN)
    set(name ${ARGN})
  endif()
  if(name STREQUAL none)
    target_link_libraries(${target} PRIVATE plorx_flags)
    return()
  endif()
  target_link_libraries(${target} PRIVATE flags_${name})
  target_precompile_headers(${target} REUSE_FROM headers_${name})
endfunction()

set(common
  algorithm any array chrono cmath deque filesystem functional map memory optional ranges set span
  sstream string string_view unordered_map variant vector fmt/format.h
  google/protobuf/extension_set.h google/protobuf/generated_message_reflection.h
  google/protobuf/message.h google/protobuf/text_format.h)
plorx_header_set(common HEADERS ${common})
# For code that tests run for minutes on end.
plorx_header_set(optimised HEADERS ${common} OPTIONS $<$<CONFIG:Debug>:-Og>)
if(BUILD_TESTING)
  find_package(GTest REQUIRED)
  plorx_header_set(tests HEADERS ${common} fstream gmock/gmock.h gtest/gtest.h)
  target_link_libraries(flags_tests INTERFACE GTest::gmock)
  # Tests run in the source folder, so that no path enters the compiler cache's keys.
  target_compile_definitions(flags_tests INTERFACE PLORX_SOURCE_DIR=".")
endif()
