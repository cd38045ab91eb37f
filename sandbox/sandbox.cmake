# The local servers: each is a library for tests, and a program of its own. The game doesn't contain them.
set(CLIENT_ROOMS ${ROOMS})
room(sandbox_world sandbox/world OpenSSL::Crypto)
room(sandbox_answers sandbox/answers)
room(sandbox_devtools sandbox/devtools)
room(sandbox_server sandbox/server)
room(sandbox_update sandbox/update)
# The server's times don't fit into an int, so narrowing needs an explicit int(...).
foreach(server sandbox_world sandbox_answers sandbox_devtools sandbox_server sandbox_update)
  target_compile_options(${server} PRIVATE $<$<CXX_COMPILER_ID:GNU>:-Werror=conversion>)
endforeach()
set(ROOMS ${CLIENT_ROOMS})
set(GAME_SANDBOX ${PLATFORM} core net records tables sandbox_world sandbox_answers sandbox_devtools sandbox_server)

add_executable(sandbox sandbox/sandbox.cpp)
target_link_libraries(sandbox ${GAME_SANDBOX})
# It reads the list of archives as the game does, and needs nothing else of that room.
add_executable(update_server sandbox/update_server.cpp client/core/update/patch_list.cpp)
target_link_libraries(update_server base scene device sandbox_update PkgConfig::PUGIXML)
