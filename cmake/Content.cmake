# Packs the content into build/content whenever it, or the code that checks it, has changed.
file(GLOB_RECURSE CONTENT CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/content/*)
set(CONTENT_LIST ${PROJECT_BINARY_DIR}/content.txt) # Changes when a file was removed.
file(GENERATE OUTPUT ${CONTENT_LIST} CONTENT "${CONTENT}")
add_custom_command(
  OUTPUT ${PROJECT_BINARY_DIR}/content/BuiltinAssetBundle.json
  COMMAND pack ${PROJECT_SOURCE_DIR}/content ${PROJECT_BINARY_DIR}/content
  DEPENDS pack ${CONTENT} ${CONTENT_LIST}
  COMMENT "Packing the content" VERBATIM)
add_custom_target(packages ALL DEPENDS ${PROJECT_BINARY_DIR}/content/BuiltinAssetBundle.json)
