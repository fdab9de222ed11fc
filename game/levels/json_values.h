// Values of a parsed JSON document. Keys are found in capitals and small letters; nothing is found in nothing.
#pragma once

#include <cjson/cJSON.h>

#include <memory>
#include <string_view>

namespace json {

using Document = std::unique_ptr<cJSON, decltype(&cJSON_Delete)>;

// Null when the text is not a JSON object.
inline Document parse(std::string_view text) {
    Document document(cJSON_ParseWithLength(text.data(), text.size()), cJSON_Delete);
    if (!cJSON_IsObject(document.get())) document.reset();
    return document;
}

inline const cJSON* member(const cJSON* object, const char* key) { return cJSON_GetObjectItem(object, key); }

inline int number(const cJSON* object, const char* key, int absent = 0) {
    auto* found = member(object, key);
    return cJSON_IsNumber(found) ? found->valueint : absent;
}

inline int numberAt(const cJSON* array, int index, int absent) {
    auto* found = cJSON_GetArrayItem(array, index);
    return cJSON_IsNumber(found) ? found->valueint : absent;
}

inline std::string_view text(const cJSON* object, const char* key) {
    auto* found = member(object, key);
    return cJSON_IsString(found) ? found->valuestring : "";
}

}  // namespace json
