# bench(NAME ROOMS...): a program that measures, NAME_bench, from the folder bench/NAME.
find_package(benchmark REQUIRED)
function(bench name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS bench/${name}/*.cpp)
  add_executable(${name}_bench ${sources})
  target_link_libraries(${name}_bench ${ARGN} benchmark::benchmark benchmark::benchmark_main)
endfunction()

bench(draw base scene device assets draw window)
bench(widgets base scene device assets draw window input widgets text)
bench(text base scene device assets draw window input widgets text)
bench(anim base scene device assets draw anim)
bench(core ${PLATFORM} core)
