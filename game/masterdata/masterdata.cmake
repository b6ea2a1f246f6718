# Generates code from each table's schema into generated/masterdata: row views (with flatc) and record types.
find_program(FLATC flatc REQUIRED)
set(output_folder ${CMAKE_BINARY_DIR}/generated/masterdata)
file(MAKE_DIRECTORY ${output_folder})
file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/schemas/*.fbs)

add_executable(make_records ${CMAKE_CURRENT_LIST_DIR}/tools/MakeRecords.cpp)
target_link_libraries(make_records PRIVATE flatbuffers)
target_compile_options(make_records PRIVATE -fno-sanitize=all)
target_link_options(make_records PRIVATE -fno-sanitize=all)

set(generated_files ${output_folder}/MasterTables.cpp)
foreach(schema ${schemas})
    file(STRINGS ${schema} table_line REGEX "^table .*Client { Id|^table .*Client { Level")
    string(REGEX REPLACE "^table (.*)Client .*" "\\1" name "${table_line}")
    list(APPEND generated_files ${output_folder}/${name}Master.h)

    get_filename_component(stem ${schema} NAME_WE)
    add_custom_command(OUTPUT ${output_folder}/${stem}_generated.h
        COMMAND ${FLATC} --cpp --cpp-std c++17 --no-warnings -o ${output_folder} ${schema}
        DEPENDS ${schema} VERBATIM)
    target_sources(game PRIVATE ${output_folder}/${stem}_generated.h)
endforeach()

add_custom_command(OUTPUT ${generated_files}
    COMMAND make_records ${output_folder} ${schemas}
    DEPENDS make_records ${schemas} COMMENT "Master tables" VERBATIM)
target_sources(game PRIVATE ${generated_files})
target_include_directories(game PUBLIC ${CMAKE_BINARY_DIR})
