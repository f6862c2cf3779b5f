# protoc makes a message class for every src/protocol/*.proto; they join the storey `protocol`.
# Callers include "protocol/account.pb.h", in .cpp files only: these headers are big.
file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/protocol/*.proto)
set(messages ${CMAKE_BINARY_DIR}/messages)
file(MAKE_DIRECTORY ${messages}/protocol)
foreach(schema ${schemas})
    get_filename_component(name ${schema} NAME_WE)
    # Generated code names the headers of its imports, so a change of one schema rebuilds what uses it.
    add_custom_command(OUTPUT ${messages}/protocol/${name}.pb.cc ${messages}/protocol/${name}.pb.h
        COMMAND protobuf::protoc --proto_path=${CMAKE_SOURCE_DIR}/src --cpp_out=${messages} protocol/${name}.proto
        DEPENDS ${schemas} COMMENT "Messages of ${name}.proto" VERBATIM)
    target_sources(protocol PRIVATE ${messages}/protocol/${name}.pb.cc ${messages}/protocol/${name}.pb.h)
    set_source_files_properties(${messages}/protocol/${name}.pb.cc PROPERTIES COMPILE_OPTIONS -w)
endforeach()

# Nearly every feature reports events. "protocol/AnalyticsNames.h" gives it the names without the cost of a message header.
set(vocabularies ${CMAKE_SOURCE_DIR}/src/protocol/bi.proto ${CMAKE_SOURCE_DIR}/src/protocol/fernhold_bi.proto)
set(names ${messages}/protocol/AnalyticsNames.h)
add_custom_command(OUTPUT ${names}
    COMMAND sed -n -f ${CMAKE_SOURCE_DIR}/cmake/AnalyticsNames.sed ${vocabularies} > ${names}
    DEPENDS ${vocabularies} ${CMAKE_SOURCE_DIR}/cmake/AnalyticsNames.sed COMMENT "Names of analytics events")
target_sources(protocol PRIVATE ${names})
target_include_directories(protocol SYSTEM PUBLIC ${messages})
