#include "core/IHealth.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShapeMesh.h"

namespace Game
{
namespace
{
bool IsUpright(const ShapeMesh::Part& part)
{
    constexpr float widest = 0.75f, mostLean = 5; // metres and degrees
    return std::max(part.size.x, part.size.z) < widest && std::abs(part.rotation.x) < mostLean &&
           std::abs(part.rotation.z) < mostLean;
}

// Breaks off the top: cuts upright parts at different heights, and removes others above these.
void LoseTop(std::vector<ShapeMesh::Part>& parts, float share)
{
    float height = 0;
    for (const ShapeMesh::Part& part : parts)
        height = std::max(height, part.position.y + (IsUpright(part) ? part.size.y / 2 : 0));
    const auto isGone = [&](ShapeMesh::Part& part)
    {
        const float lost = 0.6f + 0.25f * std::sin(part.position.x * 2.3f) + 0.15f * std::sin(part.position.x * 13);
        const float end = height * (1 - share * lost);
        if (!IsUpright(part))
            return part.position.y > end;
        const float foot = part.position.y - part.size.y / 2;
        part.size.y = std::min(part.size.y, end - foot);
        part.position.y = foot + part.size.y / 2;
        return part.size.y <= 0;
    };
    std::erase_if(parts, isGone);
}

// Cuts off what reaches below the place where the thing stands.
void LoseFeet(std::vector<ShapeMesh::Part>& parts)
{
    for (ShapeMesh::Part& part : parts)
        if (const float depth = part.size.y / 2 - part.position.y; IsUpright(part) && depth > 0)
        {
            part.size.y -= depth;
            part.position.y += depth / 2;
        }
}
} // namespace

// Shows on a built thing how much of its health is gone, in three steps. Feet that keep a wall from hanging in the air
// on a slope are shown only in the ground: on a floor they would come through the ceiling below.
class BatteredLook : public Component
{
public:
    void Awake() override
    {
        _health = GetComponent<IHealth>();
        for (const Ref<MeshRenderer>& renderer : GetGameObject().GetComponentsInChildren<MeshRenderer>(true))
            if (const Ref<ShapeMesh> mesh = dynamic_cast<ShapeMesh*>(renderer->GetMesh().Get()))
                _looks.push_back({renderer, mesh, nullptr});
    }
    void OnEnable() override
    {
        Listen(_health->OnChangeHealth, &BatteredLook::UpdateLook);
        if (_hasFeet)
            StartRoutine(LookBelow());
    }
    void Start() override { UpdateLook(); } // the saved health has been loaded by then
    void Describe(Fields& fields) override
    {
        fields("_losesTop", _losesTop);
        fields("_hasFeet", _hasFeet);
    }

private:
    struct Look
    {
        Ref<MeshRenderer> renderer;
        Ref<ShapeMesh> whole;
        std::shared_ptr<ShapeMesh> battered;
    };

    Routine LookBelow()
    {
        constexpr float step = 0.3f;
        co_await NextFrame(); // by then it is in its place
        const Vector3 above = GetTransform().Position() + Math::Up * step;
        const auto hits = Physics::RaycastAll({above, -Math::Up}, 2 * step, Layers::Visible, Triggers::Ignore);
        const auto below = std::ranges::find_if(
            hits, [this](const RaycastHit& hit) { return !hit.collider->GetTransform().IsChildOf(GetTransform()); });
        _isOnFloor = below != hits.end() && below->collider->GetGameObject().Layer() != Layers::Terrain;
        _blows = -1;
        UpdateLook();
    }
    void UpdateLook()
    {
        const float lost = 1 - _health->Health() / _health->HealthMax();
        const int blows = Math::Clamp(static_cast<int>(lost * 4), 0, 3);
        if (std::exchange(_blows, blows) == blows)
            return;
        for (Look& look : _looks)
        {
            look.battered = blows > 0 || _isOnFloor ? Batter(*look.whole, blows) : nullptr;
            look.renderer->SetMesh(look.battered ? Ref<Mesh>(look.battered) : Ref<Mesh>(look.whole));
        }
    }

    std::shared_ptr<ShapeMesh> Batter(const ShapeMesh& whole, int blows) const
    {
        std::vector<ShapeMesh::Part> parts = whole.Parts();
        const float shade = 1 - 0.13f * static_cast<float>(blows);
        for (ShapeMesh::Part& part : parts)
            part.color = {part.color.r * shade, part.color.g * shade, part.color.b * shade, part.color.a};
        if (_losesTop)
            LoseTop(parts, 0.17f * static_cast<float>(blows));
        if (_isOnFloor)
            LoseFeet(parts);
        auto battered = Share<ShapeMesh>();
        battered->SetParts(parts);
        return battered;
    }

    bool _losesTop = false; // otherwise it only gets darker
    bool _hasFeet = false;
    bool _isOnFloor = false; // and has feet
    Ref<IHealth> _health;
    std::vector<Look> _looks;
    int _blows = 0;
};
REGISTER_TYPE(BatteredLook)
} // namespace Game
