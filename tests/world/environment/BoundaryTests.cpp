/*
 * Swims the player out to sea in each of the four directions and counts the item messages raised
 * on the way, expecting none before the swim and exactly one by its end.
 */
#include "control/WorldTest.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace
{
struct Reader : Object
{
    int messages = 0;
    void Read(const std::shared_ptr<Game::RecivedItemMessageData>&) { ++messages; }
};
} // namespace

TEST_F(WorldTest, WhoeverSwimsToTheEndOfTheSeaIsToldSoOnce)
{
    const auto reader = Create<Reader>();
    Find<Game::Models::SpesialMessagesModel>()->OnRecivedItem.Add(&*reader, &Reader::Read);
    for (const Vector3& side : {Vector3(1, 0, 0), Vector3(-1, 0, 0), Vector3(0, 0, 1), Vector3(0, 0, -1)})
    {
        // One reader serves all four sides, so without this the second side would begin at 1.
        reader->messages = 0;
        player->SetPosition(side * 173.0f - Math::Up);
        player->SetRotation(Math::LookRotation(side));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.5);
        EXPECT_EQ(reader->messages, 0);
        Press(Key::W);
        application.Run(20, slowFrame);
        Release(Key::W);
        application.Run(16, slowFrame);
        EXPECT_EQ(reader->messages, 1) << side.x << ", " << side.z;
    }
}
