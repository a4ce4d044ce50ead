#include "engine/scene/Templates.h"
#include "engine/core/Json.h"
#include "tests/Folders.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace engine;

// Every name, path and value in the templates is looked up when they are read, so this finds what would otherwise fail in a player's hands.
TEST(Content, EveryTemplateCanBeMade)
{
    Runtime runtime;
    SceneTree tree(runtime);
    Templates templates(tree, CONTENT_FOLDER);
    for (const TemplateName& name : templates.List()) {
        try {
            for (const ImageName& image : templates.GetImages(name))
                EXPECT_TRUE(std::filesystem::exists(CONTENT_FOLDER + "/art/" + image.GetText() + ".svg"))
                    << name.GetText() << " shows " << image.GetText();
        } catch (const JsonError& error) {
            ADD_FAILURE() << error.what();
        }
    }
}
