# Builds the master tables of the sample world: complete tables for the game server, and tables without rows
# that ship with the client.
add_executable(build_tables ${CMAKE_SOURCE_DIR}/sample/tools/BuildTables.cpp ${CMAKE_SOURCE_DIR}/sample/tools/TableChecks.cpp
               ${CMAKE_SOURCE_DIR}/engine/core/ContentNode.cpp ${CMAKE_SOURCE_DIR}/engine/storage/ZipWriter.cpp
               ${CMAKE_SOURCE_DIR}/game/core/DateTime.cpp)
target_link_libraries(build_tables PRIVATE flatbuffers PkgConfig::ZIP)
target_compile_options(build_tables PRIVATE -O2 -fno-sanitize=all)
target_link_options(build_tables PRIVATE -fno-sanitize=all)

# Packs the asset bundles for the asset host, and generates the asset table, which lists them.
set(asset_table ${CMAKE_BINARY_DIR}/sample/made/m_assetbundle_version_android.json)
add_executable(pack_bundles ${CMAKE_SOURCE_DIR}/sample/tools/PackBundles.cpp ${CMAKE_SOURCE_DIR}/content/tools/Files.cpp
               ${CMAKE_SOURCE_DIR}/engine/core/ContentNode.cpp ${CMAKE_SOURCE_DIR}/engine/storage/ZipWriter.cpp
               ${CMAKE_SOURCE_DIR}/game/assets/AssetPath.cpp)
target_link_libraries(pack_bundles PRIVATE PkgConfig::ZIP)
target_compile_options(pack_bundles PRIVATE -O2 -fno-sanitize=all)
target_link_options(pack_bundles PRIVATE -fno-sanitize=all)
set(patches ${CMAKE_SOURCE_DIR}/sample/bundles/tools/patches.json)
file(GLOB rows CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/sample/tables/*.json)
add_custom_command(OUTPUT ${asset_table}
    COMMAND pack_bundles ${CMAKE_BINARY_DIR}/bundles ${patches} ${CMAKE_SOURCE_DIR}/sample/tables
            ${CMAKE_BINARY_DIR}/sample/bundles ${asset_table}
    DEPENDS pack_bundles ${patches} ${rows} ${CMAKE_BINARY_DIR}/bundles.manifest ${CMAKE_BINARY_DIR}/making/figures.made
    COMMENT "Asset bundles" VERBATIM)

file(GLOB inputs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/game/masterdata/schemas/*.fbs
     ${CMAKE_SOURCE_DIR}/sample/texts/*.json)
set(result ${CMAKE_BINARY_DIR}/sample/tables)
add_custom_command(OUTPUT ${result}/all.zip
    COMMAND build_tables ${CMAKE_SOURCE_DIR}/game/masterdata/schemas ${CMAKE_SOURCE_DIR}/sample/tables
            ${CMAKE_BINARY_DIR}/sample/made ${CMAKE_SOURCE_DIR}/sample/texts ${result} ${CMAKE_BINARY_DIR}/content/MasterDataBinary
    DEPENDS build_tables ${inputs} ${rows} ${asset_table} COMMENT "Sample tables" VERBATIM)
add_custom_target(sample_tables ALL DEPENDS ${result}/all.zip)

# Builds the web pages and their images for the asset host. The news pages are templates that the game server
# fills in at run time.
add_executable(build_pages ${CMAKE_SOURCE_DIR}/sample/tools/BuildPages.cpp ${CMAKE_SOURCE_DIR}/sample/server/PageText.cpp
               ${CMAKE_SOURCE_DIR}/content/tools/Files.cpp ${CMAKE_SOURCE_DIR}/engine/core/ContentNode.cpp)
target_compile_options(build_pages PRIVATE -O2 -fno-sanitize=all)
target_link_options(build_pages PRIVATE -fno-sanitize=all)
set(pages ${CMAKE_SOURCE_DIR}/sample/pages)
add_custom_target(web_pages ALL
    COMMAND build_content ${pages}/files ${CMAKE_BINARY_DIR}/sample/Webview ${CMAKE_SOURCE_DIR}/build/art
            ${CMAKE_SOURCE_DIR}/content/art
    COMMAND build_pages ${pages} ${CMAKE_SOURCE_DIR}/sample/texts ${CMAKE_SOURCE_DIR}/sample/tables
            ${CMAKE_BINARY_DIR}/sample/Webview
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${pages}/news ${CMAKE_BINARY_DIR}/sample/news
    COMMAND ${CMAKE_COMMAND} -E copy ${pages}/frame.html ${CMAKE_BINARY_DIR}/sample/news
    COMMENT "Web pages" VERBATIM)
add_dependencies(sample_tables web_pages)
