#pragma once

#include "core/events/UniqueAction.h"
#include "core/ids/Ids.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Passes on what the player asks for with keys and buttons. A window listens only to the actions it handles:
//     inputModel->OnInput.AddListener(PlayerActions::Cancel, this, &LoomViewController::Close);
class InputModel : public Component
{
public:
    void Input(PlayerActions action)
    {
        IsTaken = false;
        OnInputAction.Invoke(action);
    }

    Core::UniqueAction<PlayerActions> OnInputAction;
    Core::IUniqueEvent<PlayerActions>& OnInput = OnInputAction;
    bool IsTaken = false; // set by a listener that wants the action for itself alone
};
} // namespace Game::Models
