#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// The id that identifies the player in reports, and the ways to send it to the support.
class AnaliticsUserIDModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::string ID;
        void SetID(const std::string& id);
        void Describe(Fields& fields) override;
    };

    const std::shared_ptr<Data>& GetData() const { return data; }
    const std::string& ID() const { return data->ID; }
    void SetID(const std::string& id) { data->SetID(id); }

    void ShowPoupup() { OnShowPopup(); }
    Event<> OnShowPopup;

    void CopyIDToClipboard() const;
    // Opens a mail with the id. If no support address is set, the player has to fill it in.
    void SendDataWithEmail() const;
    static std::string FormatText(std::string_view text); // escapes a text for a link

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> data = Share<Data>();
    std::string email;
};
} // namespace Game::Models
