# Clang's fuzzer over the readers of level files. They are compiled for it, so that it sees where a text leads; all else
# is linked as it is built. A test builds it, so that nobody needs clang for anything else.
find_program(CLANG clang++)
if(NOT CLANG)
  return()
endif()

set(FUZZING ${CLANG} -std=c++20 -g -O1 -fsanitize=fuzzer,address,undefined -fno-sanitize-recover=undefined)
file(GLOB found CONFIGURE_DEPENDS tests/levels/fuzz_readers.cpp game/levels/*.cpp)
set(objects)
foreach(source ${found})
  get_filename_component(name ${source} NAME_WE)
  set(object ${CMAKE_BINARY_DIR}/fuzz/${name}.o)
  add_custom_command(OUTPUT ${object} DEPENDS ${source} DEPFILE ${object}.d VERBATIM
    COMMAND ${CMAKE_CXX_COMPILER_LAUNCHER} ${FUZZING} ${ENGINE_DEPS_CFLAGS} ${GAME_DEPS_CFLAGS} -I${CMAKE_SOURCE_DIR}
      -MD -MF ${object}.d -c ${source} -o ${object})
  list(APPEND objects ${object})
endforeach()
add_custom_command(OUTPUT fuzz_levels DEPENDS ${objects} game VERBATIM
  COMMAND ${FUZZING} ${objects} $<TARGET_FILE:game> $<TARGET_FILE:engine> ${ENGINE_DEPS_LINK_LIBRARIES}
    ${GAME_DEPS_LINK_LIBRARIES} ${SYSTEM_DEPS_LINK_LIBRARIES} -o fuzz_levels)
add_custom_target(fuzzer DEPENDS fuzz_levels)

file(GLOB damaged CONFIGURE_DEPENDS tests/levels/damaged/*)
list(JOIN damaged "," damaged)
add_test(NAME levels.fuzzer COMMAND ${CMAKE_COMMAND} --build ${CMAKE_BINARY_DIR} --target fuzzer)
add_test(NAME levels.fuzz COMMAND ${CMAKE_BINARY_DIR}/fuzz_levels -runs=5000 -seed=1 -max_len=8192 -close_fd_mask=1
  -detect_leaks=0 -dict=${CMAKE_SOURCE_DIR}/tests/levels/fuzz.dict -seed_inputs=${damaged})
set_tests_properties(levels.fuzzer PROPERTIES FIXTURES_SETUP fuzzer)
set_tests_properties(levels.fuzz PROPERTIES FIXTURES_REQUIRED fuzzer)
