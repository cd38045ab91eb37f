# tests(NAME ROOMS...): makes a test program from the folder tests/NAME, with the rooms that it needs.
function(tests name)
  file(GLOB_RECURSE sources RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${HERE}tests/${name}/*.cpp)
  join(sources ${sources})
  add_executable(${name}_tests ${sources})
  target_link_libraries(${name}_tests ${ARGN} GTest::gtest GTest::gtest_main)
  set(parts 1)
  if(name STREQUAL sandbox)  # takes as long as all others together
    set(parts 4)
  endif()
  foreach(part RANGE 1 ${parts})
    set(test ${name})
    if(parts GREATER 1)
      set(test ${name}_${part})
    endif()
    add_test(NAME ${test} COMMAND ${name}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    # Each test has its own temporary files, because several checkouts may run tests at the same time.
    file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/tmp/${test})
    math(EXPR index "${part} - 1")
    set_tests_properties(${test} PROPERTIES ENVIRONMENT "TMPDIR=${CMAKE_BINARY_DIR}/tmp/${test};GTEST_TOTAL_SHARDS=${parts};GTEST_SHARD_INDEX=${index}")
    if("packer" IN_LIST ARGN)  # these tests share its bundles, see tests/packed.h
      set_tests_properties(${test} PROPERTIES FIXTURES_REQUIRED packed)
    endif()
    if(name MATCHES "^(${SANITIZED_ROOMS})$")
      set_tests_properties(${test} PROPERTIES LABELS sanitized)
    endif()
  endforeach()
  if(name MATCHES "^(${SANITIZED_ROOMS})$")
    add_dependencies(sanitized_tests ${name}_tests)
  endif()
endfunction()

# Rooms that read foreign bytes or that all others rely on. ./test also runs their tests with
# the address and undefined-behaviour sanitizers.
set(SANITIZED_ROOMS "base|wire|scene|device|assets|draw|widgets|text|anim|sequencer|physics|nav|audio|core|net|sandbox")
add_custom_target(sanitized_tests)

tests(base base)
tests(wire base wire)
tests(scene base scene)
tests(device base scene device OpenSSL::SSL)
tests(assets base scene device assets draw)
tests(draw base scene device assets draw window)
tests(widgets base scene device assets draw window input widgets text)
tests(text base scene device assets draw window input widgets text)
tests(anim base scene device assets draw window anim)
tests(sequencer base scene device assets draw window anim sequencer)
tests(physics base scene device assets draw physics)
tests(nav base scene device assets nav)
tests(audio base scene device assets draw audio video)
tests(core ${PLATFORM} core sandbox_update)
tests(net ${PLATFORM} core net records)
tests(ui ${ROOMS})
tests(entity ${ROOMS})
tests(combat ${ROOMS})
tests(behaviour ${ROOMS})
tests(features ${ROOMS})
tests(packer ${ROOMS})
tests(sheets ${ROOMS})
tests(hud ${ROOMS})
tests(devtools ${ROOMS})

# Checks for mistakes that only players would notice. The first line of each script says what it reports.
foreach(check declared messages names numbers panels pressed prices reach results texts things uncalled unset)
  add_test(NAME ${check} COMMAND node tests/content/${check}.js WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  set_tests_properties(${check} PROPERTIES LABELS content)
endforeach()

# Finds sources that only compile together with others.
add_test(NAME alone COMMAND tools/alone WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

# Plays the scripts in tests/play with the built game.
add_test(NAME pack COMMAND game --pack content ${CMAKE_BINARY_DIR}/packaged WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
# The content must have no warnings, either.
set_tests_properties(pack PROPERTIES FIXTURES_SETUP packed FAIL_REGULAR_EXPRESSION "doubts? in the content")
file(GLOB scripts CONFIGURE_DEPENDS ${HERE}tests/play/*.txt ${HERE}tests/play/*/*.txt)
foreach(script ${scripts})
  get_filename_component(name ${script} NAME_WE)
  add_test(NAME play_${name} COMMAND tests/play/run ${CMAKE_BINARY_DIR} ${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  set_tests_properties(play_${name} PROPERTIES FIXTURES_REQUIRED packed TIMEOUT 1200)  # a busy machine can be slow
endforeach()
# Plays scripts that open many screens again, on a small screen. tests/play/sizes plays all scripts on other screens.
foreach(name forge leaving main_screen offers settings tasks trades treasures)
  add_test(NAME play_${name}_small COMMAND ${CMAKE_COMMAND} -E env SIZE=1024x768 tests/play/run ${CMAKE_BINARY_DIR} ${name}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
  set_tests_properties(play_${name}_small PROPERTIES FIXTURES_REQUIRED packed TIMEOUT 1200)
endforeach()
# Checks that tests/play/does describes a feature.
add_test(NAME does COMMAND tests/play/does ${CMAKE_BINARY_DIR} honours all WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(does PROPERTIES DEPENDS play_honours PASS_REGULAR_EXPRESSION
    "answers/honours.cpp:[0-9]+\n  UnlockTitle 102 [^\n]*takes 1 of 20290002[^\n]*title.*title_panels.cpp\n  TitleObtainUIPanel Title: ")

add_test(NAME play_channels COMMAND tests/play/login/channels/run ${CMAKE_BINARY_DIR} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(play_channels PROPERTIES FIXTURES_REQUIRED packed TIMEOUT 600)
add_test(NAME start COMMAND tests/start/run ${CMAKE_BINARY_DIR} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(start PROPERTIES FIXTURES_REQUIRED packed TIMEOUT 600)
add_test(NAME tour COMMAND tests/tour/run ${CMAKE_BINARY_DIR} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(tour PROPERTIES FIXTURES_REQUIRED packed TIMEOUT 1200)
# Checks that screens show lists of any length.
add_test(NAME lists COMMAND tests/tour/lists ${CMAKE_BINARY_DIR} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(lists PROPERTIES FIXTURES_REQUIRED packed TIMEOUT 1200)
tests(sandbox ${GAME_SANDBOX})
tests(services ${GAME_SANDBOX} effects scenes things ui services)
target_sources(services_tests PRIVATE tests/sandbox/real_client.cpp)
tests(login ${ROOMS} ${GAME_SANDBOX})
tests(world ${ROOMS} ${GAME_SANDBOX})
