/*
 * Tests the debug commands directly and through a Unix domain socket. Most tests pass a line to
 * RemoteDebugging and compare the lines it answers, while the last connects as a client would and
 * steps the stage so that the console can read and reply.
 */
#include "tools/console/RemoteConsole.h"
#include "engine/Stage.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/ui/Element.h"
#include "tests/Folders.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

using namespace engine;
using testing::Contains;
using testing::ElementsAre;

namespace zarn {
namespace {

class RemoteConsoleTest : public testing::Test {
protected:
    // Each call makes a new RemoteDebugging, so whatever one command leaves for the next has to
    // live in the stage.
    std::vector<std::string> Ask(const std::string& line)
    {
        std::vector<std::string> answer;
        RemoteDebugging(stage).Execute(line, [&](const std::string& text) { answer.push_back(text); });
        return answer;
    }

    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    SceneObject& object = stage.GetTree().GetRoot().AddChild("Row 2");
};

}

// Printing and listing pass over an inactive object, but toggle must still find it, or nothing
// could switch it on again.
TEST_F(RemoteConsoleTest, FindsInactiveObjectsOnlyToToggleThem)
{
    object.Add<Element>().SetSize({30, 40});
    EXPECT_THAT(Ask("object print \"Row 2\" more"), Contains("    size : x: 30, y: 40"));
    EXPECT_THAT(Ask("toggle \"Row 2\""), ElementsAre("Scene Object Row 2 Deactivated"));
    EXPECT_THAT(Ask("object print \"Row 2\""), ElementsAre("Scene object was not found : Row 2"));
    EXPECT_THAT(Ask("object list"), testing::Not(Contains("Row 2")));
    EXPECT_THAT(Ask("toggle \"Row 2\""), ElementsAre("Scene Object Row 2 Activated"));
    EXPECT_THAT(Ask("object print"), ElementsAre("expected : object print <Object Name>"));
}

TEST_F(RemoteConsoleTest, ChangesTheFrameRateOnlyToANumber)
{
    EXPECT_THAT(Ask("targetfps 30"), ElementsAre("Frame rate is now 30"));
    EXPECT_THAT(Ask("targetfps fast"), ElementsAre("Parameter must be an integer"));
    EXPECT_EQ(stage.GetTargetFrameRate(), 30);
    // A longer word must not match the command it starts with. An unknown one is answered with one
    // line per known command.
    EXPECT_EQ(Ask("targetfpsx").size(), RemoteDebugging::GetCommands().size());
}

TEST_F(RemoteConsoleTest, AnswersOnAPrivateFile)
{
    const TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/console";
    {
        const RemoteConsole console(stage, file);
        EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
        const int client = socket(AF_UNIX, SOCK_STREAM, 0);
        sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
        // The address is zeroed and its last byte left alone, so the path stays terminated.
        file.copy(address.sun_path, sizeof(address.sun_path) - 1);
        ASSERT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof(address)), 0);
        // A line may come in parts.
        ASSERT_EQ(send(client, "target", 6, 0), 6);
        stage.Step(Stage::FRAME);
        ASSERT_EQ(send(client, "fps 30\n", 7, 0), 7);
        stage.Step(Stage::FRAME);
        char answer[100]{};
        // MSG_DONTWAIT makes a missing answer fail here instead of blocking the test.
        EXPECT_GT(recv(client, answer, sizeof(answer) - 1, MSG_DONTWAIT), 0);
        EXPECT_STREQ(answer, "Frame rate is now 30\n");
        close(client);
        stage.Step(Stage::FRAME);
    }
    // The console went out of scope with the block above and must have taken its socket file
    // along.
    EXPECT_FALSE(std::filesystem::exists(file));
}

}
