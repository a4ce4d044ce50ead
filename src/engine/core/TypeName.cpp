/*
 * Demangles a type's name and cuts the namespaces before it, but not those within template
 * arguments: "a::B<c::D>" gives "B<c::D>".
 */
#include "engine/core/TypeName.h"
#include <boost/core/demangle.hpp>

namespace engine {

std::string GetTypeName(const std::type_info& type)
{
    const std::string name = boost::core::demangle(type.name());
    const std::size_t end = name.find('<');
    const std::size_t colon = name.rfind("::", end);
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

}
