#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Pictures;
class Templates;
}

namespace zarn {

class ScrollList;

// Shows all pictures of the game with their names, folder by folder, for whoever looks for one.
class PicturesScene : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void AddFolder(const std::string& folder, const std::vector<engine::ImageName>& names);

    engine::Ref<ScrollList> m_folders;
    engine::TemplateName m_picture;
    BOOST_DESCRIBE_CLASS(PicturesScene, (engine::Component), (), (), (m_folders, m_picture))

    const engine::Pictures* m_pictures = nullptr;
    engine::Templates* m_templates = nullptr;
};

}
