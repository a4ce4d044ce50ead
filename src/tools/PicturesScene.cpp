/*
 * Fills a scrolling list with the game's pictures, one row for each folder. OnStarted groups the
 * picture names by their parent path, and AddFolder builds a row with a title and a cell for each
 * picture. It all happens once, at the start, so pictures that are added later do not show up.
 */
#include "tools/PicturesScene.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ScrollList.h"
#include <filesystem>
#include <map>

using namespace engine;

namespace zarn {

static const ComponentType<PicturesScene> TYPE;

void PicturesScene::Inject(Container& container) { container.Get(m_pictures, m_templates); }

void PicturesScene::OnStarted()
{
    // The map sorts the folders by path, and the loop below walks it backwards, from the end of
    // the alphabet.
    std::map<std::string, std::vector<ImageName>> folders;
    for (const ImageName name : m_pictures->List(""))
        folders[std::filesystem::path(name.GetText()).parent_path().string()].push_back(name);
    // The parts of figures are many, and seldom looked for.
    for (auto folder = folders.rbegin(); folder != folders.rend(); folder++)
        AddFolder(folder->first, folder->second);
}

void PicturesScene::AddFolder(const std::string& folder, const std::vector<ImageName>& names)
{
    SceneObject& row = m_folders->AddRow();
    row.Get<Text>("Title").SetText(folder);
    SceneObject& sheet = *row.Find("Pictures");
    for (const ImageName name : names) {
        SceneObject& cell = m_templates->Create(m_picture, sheet);
        cell.Get<Image>("Picture").SetPicture(name);
        // Cuts off the folder and its slash: "ui/icon-star" in the folder "ui" loses 3 characters
        // and reads "icon-star".
        cell.Get<Text>("Name").SetText(name.GetText().substr(folder.size() + 1));
    }
}

}
