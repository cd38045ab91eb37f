# tests(NAME ROOMS...): one test program for the folder tests/NAME, with the rooms that it needs.
function(tests name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${name}/*.cpp)
  string(REPLACE "/" "_" program ${name}_tests)
  add_executable(${program} ${sources})
  target_link_libraries(${program} ${ARGN} GTest::gtest GTest::gtest_main)
  add_test(NAME ${name} COMMAND ${program} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  if(name MATCHES "^(${SANITIZED_ROOMS})$")
    set_tests_properties(${name} PROPERTIES LABELS sanitized)
    add_dependencies(sanitized_tests ${program})
  endif()
endfunction()

# The rooms that everything trusts and that read foreign bytes: ./test runs their tests with the
# address and undefined-behaviour sanitizers too.
set(SANITIZED_ROOMS "base|scene|draw|widgets|text|assets|anim|device|audio|core|net|wire|physics")
add_custom_target(sanitized_tests)

tests(base base)
tests(scene base scene)
