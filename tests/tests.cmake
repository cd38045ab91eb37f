# tests(NAME ROOMS...): one test program for the folder tests/NAME, with the rooms that it needs.
function(tests name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${name}/*.cpp)
  string(REPLACE "/" "_" program ${name}_tests)
  add_executable(${program} ${sources})
  target_link_libraries(${program} ${ARGN} GTest::gtest GTest::gtest_main)
  add_test(NAME ${name} COMMAND ${program} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()

tests(base base)
tests(scene base scene)
