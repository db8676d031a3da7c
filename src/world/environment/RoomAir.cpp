#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/render/Environment.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// The air and light of one room of a cave.
class RoomAir : public Environment
{
public:
    float Radius() const { return _radius; }
    void OnEnable() override {}
    void Describe(Fields& fields) override
    {
        Environment::Describe(fields);
        fields("radius", _radius);
    }

private:
    float _radius = 5;
};
REGISTER_TYPE(RoomAir)

// Sits on the parent of a cave's rooms: as the player walks from one room to another, the air and light blend from one
// to the other.
class CaveAir : public Component
{
public:
    void OnEnable() override { _rooms = GetGameObject().GetComponentsInChildren<RoomAir>(); }
    void Update() override
    {
        const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
        Surroundings mixed = Drawing::Current().surroundings;
        float sum = 0;
        for (const Ref<RoomAir>& room : _rooms)
        {
            const float away = std::max(Math::Distance(player, room->GetTransform().Position()) - room->Radius(), 0.0f);
            const float weight = 1 / (0.01f + away * away * away);
            sum += weight;
            Mix(mixed, room->surroundings, weight / sum);
        }
        Drawing::Current().surroundings = mixed;
    }

private:
    static void Mix(Surroundings& air, const Surroundings& other, float share)
    {
        for (const auto color : {&Surroundings::ambientSky, &Surroundings::ambientGround})
            air.*color = Math::Lerp(air.*color, other.*color, share);
        air.sky.top = Math::Lerp(air.sky.top, other.sky.top, share);
        air.sky.horizon = Math::Lerp(air.sky.horizon, other.sky.horizon, share);
        air.fog.color = Math::Lerp(air.fog.color, other.fog.color, share);
        air.fog.start = Math::Lerp(air.fog.start, other.fog.start, share);
        air.fog.end = Math::Lerp(air.fog.end, other.fog.end, share);
    }

    std::vector<Ref<RoomAir>> _rooms;
};
REGISTER_TYPE(CaveAir)
} // namespace Game
