/*
 * Plays the Demo scene from the game's data folder by pushing key and mouse events, and checks the
 * result through the player's position, a label's text and the drawn picture. The test moves the
 * game on itself with Run and RunFrame, so an event needs such a call after it before its effect
 * can be checked. The steps build on each other: the jump starts wherever the walk ended.
 */
#include "ProjectFolder.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/render/Drawing.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Label.h"

#include <gtest/gtest.h>

// The first minutes of a new player, with the game's own data.
TEST(Demo, TheFigureWalksJumpsAndAnswersTheButton)
{
    const std::filesystem::path data = std::filesystem::path(PROJECT_FOLDER) / "data";
    Application application({.dataFolder = data, .isStepped = true});
    LogCapture log;
    application.Scenes().SetSource(std::make_unique<SceneFiles>(data));
    application.Scenes().Load("Demo");
    application.Run(1);
    const Ref<GameObject> player = application.Scenes().FindByName("Player");
    ASSERT_TRUE(player);
    // The message calls front() only when the check fails, so there is a line to show by then.
    EXPECT_TRUE(log.Lines().empty()) << log.Lines().front().text;
    const auto press = [](Key key, bool isDown)
    { Input::Current().Push({.kind = isDown ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp, .key = key}); };

    const Vector3 start = player->GetTransform().Position();
    EXPECT_GT(start.y, 0.2f) << "it stands on dry land";
    const Vector3 ahead = Camera::Main()->GetTransform().Forward();
    press(Key::W, true);
    application.Run(2);
    press(Key::W, false);
    const Vector3 way = player->GetTransform().Position() - start;
    // The dot product counts only progress along the camera's view; sliding sideways adds nothing.
    EXPECT_GT(glm::dot(way, ahead), 3);

    application.Run(1);
    const float ground = player->GetTransform().Position().y;
    press(Key::Space, true);
    application.Run(0.3);
    EXPECT_GT(player->GetTransform().Position().y, ground + 0.5f);

    // The button stands 30 units above the lower edge.
    const Vector2 button(640, 720 - 55);
    // Move, press and release each get a frame of their own, in this order.
    Input::Current().Push({.kind = WindowEvent::Kind::MouseMove, .position = button});
    application.RunFrame();
    Input::Current().Push({.kind = WindowEvent::Kind::MouseDown, .position = button});
    application.RunFrame();
    Input::Current().Push({.kind = WindowEvent::Kind::MouseUp, .position = button});
    application.RunFrame();
    const Ref<Label> hint = application.Scenes().FindByName("Canvas/Hint")->GetComponent<Label>();
    EXPECT_EQ(hint->GetText(), "Nobody waves back. Yet.");

    const Render::Picture& picture = Drawing::Current().Look();
    EXPECT_GT(picture.world.instances.size(), 500u);
    EXPECT_FALSE(picture.ui.Commands().empty());
}
