#pragma once

#include "core/events/UniqueAction.h"
#include "core/ids/PlayerActions.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Passes on what the player asks for with keys and buttons. A window listens only to the actions it handles:
//     inputModel->OnInput.AddListener(PlayerActions::Cancel, this, &LoomViewController::Close);
class InputModel : public Component
{
public:
    void Input(PlayerActions action) { OnInputAction.Invoke(action); }

    Core::UniqueAction<PlayerActions> OnInputAction;
    Core::IUniqueEvent<PlayerActions>& OnInput = OnInputAction;

    // Those whom the back action closes, the newest last. It means that one alone.
    std::vector<Ref<Component>> OpenWindows;
};
} // namespace Game::Models
