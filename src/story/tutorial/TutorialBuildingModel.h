#pragma once

#include "persistence/InitableModel.h"

namespace Framewright::Runtimes
{
class PartBehaviour;
class SocketBehaviour;
} // namespace Framewright::Runtimes

namespace Game::Models
{
// What is different for a player who builds while the tutorial isn't complete. It remembers what was built then, since
// it cost less.
class TutorialBuildingModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<std::uint32_t> TutorialModeConstructionIds;
        void Describe(Fields& fields) override;
    };

    bool TutorialStage() const; // the tutorial isn't complete
    // By the numbers of the objects.
    const std::vector<std::uint32_t>& TutorialModeConstructionIds() const { return _data->TutorialModeConstructionIds; }
    void RegisterTutorialModeConstruction(std::uint32_t id);

    // Asked by the builder: may a part stand at this socket (or at none), and may one snap to the sockets of this part?
    // Without an answer there is no rule.
    Hook<bool(Ref<Framewright::Runtimes::SocketBehaviour>)> OnIsPlacementAllowed;
    Hook<bool(const Framewright::Runtimes::PartBehaviour&)> OnCanPartSnap;

    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
