#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/WorldObjectID.h"
#include "core/update/UpdateModels.h"
#include "world/markers/TokensModel.h"
#include "world/mineables/MinebleElementsModel.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game::Controllers
{
using Models::GameUpdateModel;

// Keeps a marker on the resource of its kind that is nearest to the player.
class TokenMineableControllerBase : public Core::Controllers::Controller
{
public:
    void Enable() override { _gameUpdateModel->OnUpdate.Add(this, &TokenMineableControllerBase::UpdateToken); }
    void Disable() override
    {
        StopUpdates();
        Hide();
        _currentTokenTarget = nullptr; // enabled again, it shows its marker again
    }

protected:
    virtual int TokenConfigId() const { return 0; }
    virtual std::string TockenID() const = 0;
    virtual OutLineMinableObjectID outLineMinableObjectID() const = 0;
    virtual Vector3 ShiftTokenPosition() const { return {0, 1, 0}; }

    void StopUpdates()
    {
        _gameUpdateModel.Remove(&GameUpdateModel::OnUpdate, this, &TokenMineableControllerBase::UpdateToken);
    }
    virtual void Show(const Vector3& position)
    {
        _tokensModel->ShowToken(TockenID(), TokenConfigId(), position + ShiftTokenPosition());
    }
    virtual void Hide() { _tokensModel->HideToken(TockenID()); }

private:
    void UpdateToken()
    {
        const auto* const elements = _minebleElementsModel->Find(outLineMinableObjectID());
        if (!elements)
            return;
        const Vector3 player = _playerEventHandler->GetTransform().Position();
        Ref<MinebleElement> closest;
        float closestSqrDistance = std::numeric_limits<float>::max();
        for (const Ref<MinebleElement>& element : *elements)
        {
            const Vector3 way = element->GetTransform().Position() - player;
            if (const float sqrDistance = glm::dot(way, way); sqrDistance < closestSqrDistance)
            {
                closestSqrDistance = sqrDistance;
                closest = element;
            }
        }
        // By identity, since one that is gone reads as none.
        if (closest.Identity() == _currentTokenTarget.Identity())
            return;
        _currentTokenTarget = closest;
        Hide();
        if (closest)
            Show(closest->GetTransform().Position());
    }

    Ref<MinebleElement> _currentTokenTarget;
    Injected<Models::TokensModel> _tokensModel;
    Injected<GameUpdateModel> _gameUpdateModel;
    Injected<Models::MinebleElementsModel> _minebleElementsModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
};

class TokenMineableStoneController : public TokenMineableControllerBase
{
protected:
    int TokenConfigId() const override { return 12; }
    std::string TockenID() const override { return "toeken_stone"; }
    OutLineMinableObjectID outLineMinableObjectID() const override { return OutLineMinableObjectID::Stone; }
};
REGISTER_TYPE(TokenMineableStoneController)

// Has done its work when the first coconut has fallen.
class TokenMineableTreeController : public TokenMineableControllerBase
{
public:
    void Enable() override
    {
        TokenMineableControllerBase::Enable();
        Listen(_worldObjectsModel->OnAdd, WorldObjectID::food_coconut, &TokenMineableTreeController::OnCoconut);
    }

protected:
    int TokenConfigId() const override { return 11; }
    std::string TockenID() const override { return "toeken_tree"; }
    OutLineMinableObjectID outLineMinableObjectID() const override { return OutLineMinableObjectID::Tree; }
    Vector3 ShiftTokenPosition() const override { return {0, 1.5f, 0}; }

private:
    void OnCoconut(Ref<WorldObjectModel>)
    {
        StopUpdates();
        Hide();
    }

    Injected<Models::WorldObjectsModel> _worldObjectsModel;
};
REGISTER_TYPE(TokenMineableTreeController)
} // namespace Game::Controllers
