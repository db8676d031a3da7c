/*
 * Holds a place's renderers and minable stones, both filled in through Describe, and gives out the
 * renderers but only the number of stones.
 */
#include "engine/render/Renderer.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game::Providers
{
// The stones of a place.
class StoneMineablesProvider : public Component
{
public:
    const std::vector<Ref<MeshRenderer>>& MeshRenderers() const { return _meshRenderers; }
    std::size_t StonesCount() const { return _stonesMinable.size(); }
    void Describe(Fields& fields) override
    {
        fields("_meshRenderers", _meshRenderers);
        fields("_stonesMinable", _stonesMinable);
    }

private:
    std::vector<Ref<MeshRenderer>> _meshRenderers;
    // Nothing here ties this list to the renderers in length or order.
    std::vector<Ref<MinebleFractureObject>> _stonesMinable;
};
REGISTER_TYPE(StoneMineablesProvider)
} // namespace Game::Providers
