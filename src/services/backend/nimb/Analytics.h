#pragma once
#include "engine/core/Object.h"
#include <map>
#include <string>

namespace Nimb {

// Takes what is to be known about how people play.
class Analytics : public engine::Object {
public:
    virtual void Log(const std::string& eventName, const std::map<std::string, std::string>& parameters) = 0;
};

}
