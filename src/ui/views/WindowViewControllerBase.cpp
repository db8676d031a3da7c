/*
 * Plays the sound before hiding; as a plain function, it lets the template's header merely declare
 * both systems.
 */
#include "ui/views/WindowViewControllerBase.h"

#include "core/ids/AudioID.h"
#include "ui/audio/AudioSystem.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
void CloseByBackAction(AudioSystem& audioSystem, ViewsSystem& viewsSystem, const Ref<IView>& view)
{
    audioSystem.PlayOnce(AudioID::Button);
    viewsSystem.Hide(view);
}
} // namespace Game::Views
