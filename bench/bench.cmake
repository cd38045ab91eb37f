# bench(NAME ROOMS...): a program that measures, NAME_bench, from the folder bench/NAME. Memory comes from where the game has it.
find_package(benchmark REQUIRED)
function(bench name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS bench/${name}/*.cpp)
  add_executable(${name}_bench ${sources})
  target_link_libraries(${name}_bench $<TARGET_NAME_IF_EXISTS:memory> ${ARGN}  # earlier commits, see compare, have none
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
