/*
 * Keeps rigs and skins by name, so that those who ask for the same one share it.
 */
#include "engine/draw/Figures.h"
#include "engine/core/Record.h"

namespace engine {

Figures::Figures(std::string artFolder)
    : m_folder(std::move(artFolder) + "/figures/")
{
}

std::shared_ptr<const FigureSkin> Figures::GetSkin(const std::string& name)
{
    // If reading throws, the entry stays empty and the next call tries again.
    std::shared_ptr<const FigureSkin>& skin = m_skins[name];
    if (!skin)
        skin = std::make_shared<const FigureSkin>(Record<FigureSkin>::ReadFile(m_folder + "skins/" + name + ".json"));
    return skin;
}

std::shared_ptr<const FigureRig> Figures::GetRig(const std::string& name)
{
    std::shared_ptr<const FigureRig>& rig = m_rigs[name];
    if (!rig)
        rig = std::make_shared<const FigureRig>(FigureRig::ReadFile(m_folder + name + ".json"));
    return rig;
}

}
