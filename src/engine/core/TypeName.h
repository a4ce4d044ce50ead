#pragma once
#include <string>
#include <typeinfo>

namespace engine {

// A type's name as its source says it, without namespaces: for log lines and error messages.
std::string GetTypeName(const std::type_info& type);

}
