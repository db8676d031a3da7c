#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class Kinds : public ControlTest
{
protected:
    Kinds() : ControlTest(90) {}
    Ref<GameObject> Make(EnemyID kind, const Vector3& place)
    {
        const Ref<GameObject> post = AddObjects(
                                         R"([{"name": "Post", "EnemySpawner": {"respawTime": 30, "enemyID": ")" +
                                         std::string(NameOf(kind)) + R"("}}])")
                                         .front();
        post->GetTransform().SetPosition(place);
        application.RunFrame();
        return post;
    }
    static Ref<EnemyHealthModel> HealthBelow(const Ref<GameObject>& post)
    {
        return post->GetComponentInChildren<EnemyHealthModel>();
    }
};
} // namespace

TEST_F(Kinds, EachHurtsThePlayerUnlessItIsPreyAndIsGoneAfterItsDeath)
{
    const auto player = Find<PlayerHealthModel>();
    log.Clear();
    for (const auto& [number, name] : NamesOf(EnemyID()))
    {
        const auto kind = static_cast<EnemyID>(number);
        if (kind == EnemyID::None)
            continue;
        SCOPED_TRACE(NameOf(kind));
        player->SetHealth(player->HealthMax());
        this->player->SetPosition({0, 0.05f, 0});
        const Ref<GameObject> post = Make(kind, {0, 0, 3.5f});
        const Ref<EnemyHealthModel> health = HealthBelow(post);
        ASSERT_TRUE(health);
        const bool isPrey = kind == EnemyID::deer || kind == EnemyID::fox || kind == EnemyID::rabbit;
        for (int i = 0; i < 200 && player->Health() == player->HealthMax(); ++i)
            application.Run(0.1);
        EXPECT_EQ(player->Health() == player->HealthMax(), isPrey);
        if (health && !health->IsDead())
            health->GetGameObject().GetComponentInChildren<IDamageable>()->Damage(5000, this->player->GetGameObject());
        application.Run(8);
        EXPECT_FALSE(HealthBelow(post));
        DestroyNow(post);
    }
    EXPECT_FALSE(log.Contains("has no parameter")) << "a motion is missing";
}
