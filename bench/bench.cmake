# bench(NAME ROOMS...): makes the benchmark NAME_bench from the folder bench/NAME. It uses the same allocator as the game.
find_package(benchmark REQUIRED)
function(bench name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${HERE}bench/${name}/*.cpp)
  add_executable(${name}_bench ${sources})
  target_link_libraries(${name}_bench $<TARGET_NAME_IF_EXISTS:memory> ${ARGN}  # missing in older commits, which bench/compare builds, too
    benchmark::benchmark benchmark::benchmark_main)
endfunction()

bench(draw base scene device assets draw window input widgets text)
bench(widgets base scene device assets draw window input widgets text)
bench(text base scene device assets draw window input widgets text)
bench(anim base scene device assets draw anim)
bench(core ${PLATFORM} core)
bench(wire base wire)
bench(net ${PLATFORM} core net)
bench(sandbox ${GAME_SANDBOX})
bench(ui ${ROOMS})
bench(entity ${ROOMS})
