/*
 * Switches a breakable structure between fixed looks and a pack of separate pieces. The first blow
 * takes a pack from the provider, and from then on OnUpdate measures the player's distance and
 * picks the look: real pieces close by, or a fixed look chosen by the share of broken pieces
 * farther off. Once everything is broken and out of sight, the pack goes back and the depleted
 * look stays. SetDisplayMode does the switching for all these paths, and whoever registered
 * through GetRenderersList gets a new list when a pack comes or goes.
 */
#include "world/mineables/fracture/FracturedStructureBehaviour.h"

#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/math/Curve.h"
#include "engine/render/LODGroup.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"

namespace Game
{
using Models::GameUpdateModel;

REGISTER_TYPE(FracturedStructureBehaviour)

namespace
{
// With levels of detail, only the first level is taken, so that the same shape is not listed once
// per level. An empty group adds nothing.
void AddRenderers(const Ref<GameObject>& group, std::vector<Ref<Renderer>>& renderers)
{
    if (!group)
        return;
    if (const Ref<LODGroup> details = group->GetComponent<LODGroup>(); details && !details->levels.empty())
        std::ranges::copy(details->levels.front().renderers, std::back_inserter(renderers));
    else
        std::ranges::copy(group->GetComponentsInChildren<Renderer>(true), std::back_inserter(renderers));
}
} // namespace

void FracturedStructureBehaviour::Describe(Fields& fields)
{
    fields("_fracturePrefab", _fracturePrefab);
    fields("_solidGroup", _solidGroup);
    fields("_brokenGroup", _brokenGroup);
    fields("_depletedGroup", _depletedGroup);
}

void FracturedStructureBehaviour::Awake()
{
    Reset();
}

// Makes the first pack of a kind only when it is needed: a scene has a thousand trees, but few kinds are ever felled.
int FracturedStructureBehaviour::totalPieces() const
{
    // The count is kept after the first call, including the 0 of a structure without a prefab.
    if (_totalPieces < 0)
        _totalPieces = _fracturePrefab ? FracturePackProvider::Current().PreLoad(_fracturePrefab) : 0;
    return _totalPieces;
}

void FracturedStructureBehaviour::OnEnable()
{
    // A structure that was disabled while it held a pack picks up its updates again here.
    ListenToUpdates(mFracturePack != nullptr);
}

void FracturedStructureBehaviour::OnDisable()
{
    ListenToUpdates(false);
}

// Only structures that have a pack depend on the player's distance: of a thousand trees, the few that were worked on.
void FracturedStructureBehaviour::ListenToUpdates(bool isListening)
{
    const auto updates = Core::Model<GameUpdateModel>();
    if (!updates)
        return;
    // Removing first keeps a second call from adding the listener twice, as when TakePack and
    // OnEnable both ask for updates.
    updates->OnUpdate.Remove(this, &FracturedStructureBehaviour::OnUpdate);
    if (isListening)
        updates->OnUpdate.Add(this, &FracturedStructureBehaviour::OnUpdate);
}

void FracturedStructureBehaviour::SetDisplayMode(enum DisplayMode mode)
{
    // OnUpdate asks for a mode every frame, so an unchanged one must end here, or the remains
    // would be rebuilt each time.
    if (std::exchange(mDisplayMode, mode) == mode)
        return;
    Show(_solidGroup, mode == DisplayMode::FOVSolid);
    Show(_brokenGroup, mode == DisplayMode::FOVBroken);
    // Remains show the pieces as they were when made, so they are thrown away at each change of
    // mode and made anew from the pack when needed.
    if (_remains)
        Destroy(std::exchange(_remains, nullptr));
    if (mode == DisplayMode::FOVBroken && !_brokenGroup && mFracturePack)
        _remains = mFracturePack->MakeRemains(GetTransform());
    if (mFracturePack)
        mFracturePack->SetActive(mode == DisplayMode::Fractured);
    // The depleted look also stands among the real pieces, so it is already there when the last of
    // them vanishes.
    Show(_depletedGroup, mode == DisplayMode::Fractured || mode == DisplayMode::Depleted);
}

// Empty when there is no solid group, so callers have to check.
Ref<MeshRenderer> FracturedStructureBehaviour::WholeLook() const
{
    return _solidGroup ? _solidGroup->GetComponentInChildren<MeshRenderer>(true) : Ref<MeshRenderer>();
}

// The group is taken by reference because a copied template replaces it in the member, and later
// calls then switch that copy. Hiding a template copies nothing.
void FracturedStructureBehaviour::Show(Ref<GameObject>& group, bool isShown)
{
    if (!group)
        return;
    if (!group->GetScene()) // a template
    {
        if (!isShown)
            return;
        group = Instantiate(group, GetTransform());
    }
    group->SetActive(isShown);
}

void FracturedStructureBehaviour::TakePack()
{
    mFracturePack = FracturePackProvider::Current().Get(_fracturePrefab);
    mFracturePack->OnProvided(GetTransform());
    mFracturePack->SetActive(false);
    // A time of 0 forces a measurement right now, because FracturePiece and FractureAll read
    // _isInsideFractureViewZone straight after this call.
    mTimeToViewDistanceSample = 0;
    SampleViewZone(0);
    ListenToUpdates(true);
    SendRenderers();
}

void FracturedStructureBehaviour::ReleasePack()
{
    FracturePackProvider::Current().Return(std::exchange(mFracturePack, nullptr));
    ListenToUpdates(false);
    SendRenderers();
}

void FracturedStructureBehaviour::FracturePiece(const Ray& ray)
{
    if (!mFracturePack)
        TakePack();
    // Outside the zone the piece breaks while the pack stays switched off, and OnUpdate adjusts
    // the distant look.
    if (_isInsideFractureViewZone)
        SetDisplayMode(DisplayMode::Fractured);
    if (const Ref<FracturePieceBehaviour> piece = mFracturePack->RaycastPieces(ray))
        piece->Break(ray);
}

void FracturedStructureBehaviour::FractureAll(const Ray& ray)
{
    if (totalPieces() == 0 || isCompletelyBroken())
        return;
    if (!mFracturePack)
        TakePack();
    if (_isInsideFractureViewZone)
        SetDisplayMode(DisplayMode::Fractured);
    // Breaks each piece directly instead of by raycast, so a TreeCrown, whose Raycast returns
    // false, comes down too.
    for (const Ref<FracturePieceBehaviour>& piece : mFracturePack->Pieces())
        if (!piece->IsBroken())
            piece->Break(ray);
}

void FracturedStructureBehaviour::Reset()
{
    if (mFracturePack)
        ReleasePack();
    SetDisplayMode(DisplayMode::FOVSolid);
}

void FracturedStructureBehaviour::UpdateDisaplayModeAtStart(int brokenPieces)
{
    Reset();
    if (brokenPieces >= totalPieces())
        return SetDisplayMode(DisplayMode::Depleted);
    if (brokenPieces <= 0)
        return;
    // Only the number of lost pieces is known, not which ones, so the first in the pack are taken.
    // They go straight to Hidden and do not fall again. With 8 pieces and 3 broken, pieces 0 to 2
    // are hidden.
    TakePack();
    for (int i = 0; i < brokenPieces; ++i)
        mFracturePack->Pieces()[static_cast<std::size_t>(i)]->SetState(FracturePieceBehaviour::State::Hidden);
    SetDisplayMode(LookFromAfar());
}

FracturedStructureBehaviour::DisplayMode FracturedStructureBehaviour::LookFromAfar() const
{
    // The quarter is a whole-number division. With 10 pieces it is 2, so 0 or 1 broken looks
    // solid; 10 / 1.2 is about 8.3, so 2 to 8 look broken and 9 or 10 look depleted.
    if (totalBrokenPieces() < totalPieces() / 4)
        return DisplayMode::FOVSolid;
    const bool isAlmostGone = static_cast<float>(totalBrokenPieces()) >= static_cast<float>(totalPieces()) / 1.2f;
    return isAlmostGone ? DisplayMode::Depleted : DisplayMode::FOVBroken;
}

void FracturedStructureBehaviour::OnUpdate()
{
    SampleViewZone(Time::DeltaTime());
    // Close by with nothing broken yet, neither branch applies and the mode stays as it is.
    if (_isInsideFractureViewZone && totalBrokenPieces() > 0)
        SetDisplayMode(DisplayMode::Fractured);
    else if (!_isInsideFractureViewZone)
        SetDisplayMode(LookFromAfar());

    const auto isHidden = [](const Ref<FracturePieceBehaviour>& piece)
    { return piece->State() == FracturePieceBehaviour::State::Hidden; };
    // Near the player the pack is kept until the last piece is hidden, so that none disappears in
    // mid-fall. Far away it can go as soon as all are broken.
    if (!isCompletelyBroken() || (_isInsideFractureViewZone && !std::ranges::all_of(mFracturePack->Pieces(), isHidden)))
        return;
    // The mode is set while the pack is still held, so that SetDisplayMode can switch its pieces
    // off before they are returned.
    SetDisplayMode(DisplayMode::Depleted);
    ReleasePack();
}

void FracturedStructureBehaviour::SampleViewZone(float deltaTime)
{
    static constexpr float fractureMaxDistance = 100, viewDistanceUpdateRateMax = 1100; // squared metres
    static const Curve viewDistanceUpdateRate{{fractureMaxDistance, 0}, {viewDistanceUpdateRateMax, 2}};

    mTimeToViewDistanceSample -= deltaTime;
    if (mTimeToViewDistanceSample > 0)
        return;
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const Vector3 way = GetTransform().Position() - player->GetTransform().Position();
    const float leeway = mDisplayMode == DisplayMode::Fractured ? 0.5f : 0.0f;
    // Squared and without height: 6 metres one way and 8 the other give 36 + 64 = 100, which is
    // still inside when the leeway is 0.
    const float distance = way.x * way.x + way.z * way.z + leeway;
    _isInsideFractureViewZone = distance <= fractureMaxDistance;
    // The wait until the next measurement grows with distance, from 0 at the edge of the zone to 2
    // seconds at 1100. Beyond that a random extra spreads the measurements of many structures over
    // different frames.
    mTimeToViewDistanceSample = viewDistanceUpdateRate.Evaluate(distance);
    if (distance > viewDistanceUpdateRateMax)
        mTimeToViewDistanceSample += Application::Current().GetRandom().Value();
}

void FracturedStructureBehaviour::GetRenderersList(std::function<void(Renderers)> setter)
{
    // There is one listener at a time; a new one replaces the last.
    rendererUpdateListener = std::move(setter);
    SendRenderers();
}

// Sends the whole list each time, not the difference, so the listener can simply replace what it
// had.
void FracturedStructureBehaviour::SendRenderers() const
{
    if (!rendererUpdateListener)
        return;
    Renderers renderers;
    AddRenderers(_solidGroup, renderers);
    AddRenderers(_brokenGroup, renderers);
    if (mFracturePack)
        for (const Ref<FracturePieceBehaviour>& piece : mFracturePack->Pieces())
            if (const Ref<Renderer> renderer = piece->GetComponent<Renderer>())
                renderers.push_back(renderer);
    rendererUpdateListener(std::move(renderers));
}
} // namespace Game
