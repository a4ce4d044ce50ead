#pragma once
#include "engine/core/Name.h"
#include "engine/draw/FigureRig.h"
#include <memory>
#include <unordered_map>

namespace engine {

// The cut-out figures below the art folder. Each file is read once, when somebody asks for it.
class Figures {
public:
    explicit Figures(std::string artFolder);

    // These throw, naming the file, if there is none or it makes no sense.
    std::shared_ptr<const FigureSkin> GetSkin(const std::string& name);
    std::shared_ptr<const FigureRig> GetRig(const std::string& name);

private:
    std::string m_folder;
    std::unordered_map<std::string, std::shared_ptr<const FigureSkin>> m_skins;
    std::unordered_map<std::string, std::shared_ptr<const FigureRig>> m_rigs;
};

}
