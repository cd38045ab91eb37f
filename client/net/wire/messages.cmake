# Makes the enumerations of all numbered messages from one table, when the build is configured.
set(MESSAGES ${CMAKE_SOURCE_DIR}/client/net/wire/messages)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${MESSAGES}.tsv ${MESSAGES}.awk)
foreach(part header source)
  execute_process(COMMAND awk -v part=${part} -f ${MESSAGES}.awk ${MESSAGES}.tsv
                  OUTPUT_VARIABLE text COMMAND_ERROR_IS_FATAL ANY)
  string(REPLACE source cpp end ${part})
  string(REPLACE header h end ${end})
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/net/wire/messages.${end} CONTENT "${text}" @ONLY)
endforeach()
target_sources(wire PRIVATE ${CMAKE_BINARY_DIR}/generated/net/wire/messages.cpp)
