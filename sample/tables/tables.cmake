# The master tables of the sample world: from rows and texts to the copies that the game server sends
# (sample/tables in the build folder) and the key-only ones that ship with the client.
add_executable(build_tables ${CMAKE_SOURCE_DIR}/sample/tools/BuildTables.cpp ${CMAKE_SOURCE_DIR}/engine/core/ContentNode.cpp)
target_link_libraries(build_tables PRIVATE flatbuffers PkgConfig::ZIP)
target_compile_options(build_tables PRIVATE -O2 -fno-sanitize=all)
target_link_options(build_tables PRIVATE -fno-sanitize=all)

file(GLOB inputs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/game/masterdata/schemas/*.fbs
     ${CMAKE_SOURCE_DIR}/sample/tables/*.json ${CMAKE_SOURCE_DIR}/sample/texts/*.json)
set(result ${CMAKE_BINARY_DIR}/sample/tables)
add_custom_command(OUTPUT ${result}/all.zip
    COMMAND build_tables ${CMAKE_SOURCE_DIR}/game/masterdata/schemas ${CMAKE_SOURCE_DIR}/sample/tables
            ${CMAKE_SOURCE_DIR}/sample/texts ${result} ${CMAKE_BINARY_DIR}/content/MasterDataBinary
    DEPENDS build_tables ${inputs} COMMENT "Sample tables" VERBATIM)
add_custom_target(sample_tables ALL DEPENDS ${result}/all.zip)
