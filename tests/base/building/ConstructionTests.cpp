#include "base/building/ConstructionTest.h"

using namespace Game::Models;

TEST_F(ConstructionTest, Snap)
{
    const Part floor = Stand("foundation_square", {0, 0, 4});
    for (const auto& s : floor->Sockets())
        printf("%s %zu %d\n", s->Name().c_str(), s->PartOffsets().size(), s->AllowPart(*floor));
    Builder()->SelectPrefab(1);
    Builder()->ChangeMode(Framewright::Runtimes::BuildMode::Placement);
    application.Run(0.1);
    printf("%d %f %f\n", Builder()->HasSocket(), Preview().x, Preview().z);
}
