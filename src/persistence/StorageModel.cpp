/*
 * Keeps an entry for each record it is given, listens for changes, and writes records together in
 * passes. A change puts the record into the queue isChanged, isLate or both and ends the listening
 * until a pass takes it, so it waits once however often it changes. Files to delete are collected
 * in _pendingToClear and go out in the same write as the records of SaveChanged or SaveAll. The
 * folder may finish later: Update notices that, and Announce then reports success or failure.
 */
#include "persistence/StorageModel.h"

#include "core/Logger.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/Application.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/object/Flag.h"

namespace Core::Storage
{
REGISTER_TYPE(StorageModel, Order::Model)

// A record that is tracked or waits to be written. The record belongs to its model: without the model, only a waiting
// change keeps the record alive, and the entry remembers that there is a file.
struct StorageModel::Entry
{
    std::string id;
    const IUnique* address; // where the record is, or was
    std::weak_ptr<IUnique> record;
    // Set as long as isChanged or isLate is set, and empty otherwise.
    Record waiting;
    bool isImmortal = false;
    // False once the record was released or forgotten; such an entry stays only until its change
    // has left the queues.
    bool isTracked = true;
    bool isChanged = false;
    bool isLate = false;

    void Wait(bool Entry::*queue)
    {
        this->*queue = true;
        waiting = record.lock();
    }
    void StopWaiting(bool Entry::*queue)
    {
        // The record is let go only when neither queue needs it: one taken from isChanged while
        // isLate is set stays alive.
        this->*queue = false;
        if (!isChanged && !isLate)
            waiting = nullptr;
    }
};

namespace
{
// Calls a function and logs its exceptions.
template <class Call>
void Guard(const std::string& prompt, Call call)
{
    try
    {
        call();
    }
    catch (...)
    {
        Log::Exception(prompt);
    }
}

bool Has(DataBase::SaveTime saveTime, DataBase::SaveTime bit)
{
    // Deffered and ChangeContext together are 6: 6 & 2 and 6 & 4 are not zero, but 6 & 1 is, so
    // Instantly is not set.
    return (static_cast<int>(saveTime) & static_cast<int>(bit)) != 0;
}
} // namespace

StorageModel::StorageModel() : _storage(std::make_unique<StorageMobile>()) {}

// Defined here because Entry is complete only in this file.
StorageModel::~StorageModel() = default;

void StorageModel::OnEnable()
{
    Component::Listen(
        Application::Current().OnLeave, &StorageModel::SaveChanged); // the other records are gone soon after
}

// Without an earlier record, the file is read. If another object with this id still waits, its
// newer content is copied over by way of JSON, and the file is not read. If the same object waits,
// it already has the newest content.
bool StorageModel::TryProcessing(const Record& record)
{
    const Record earlier = Track(record);
    if (!earlier)
        return TryLoad(*record);
    if (earlier != record)
    {
        std::string ignored;
        Json::Read(Json::Write(*earlier), *record, ignored);
        // Track took the earlier record out of the queues, so its change would be lost if the new
        // one didn't wait in its place.
        OnDataChanged(*record, DataBase::SaveTime::Deffered);
    }
    return true;
}

void StorageModel::Tracking(const Record& record)
{
    Track(record);
}

// Returns the record that still waits under this id, as for an object whose scene was left: it is newer than the file,
// but must not be written before the rest of its pass.
Record StorageModel::Track(const Record& record)
{
    Types::Of(dynamic_cast<const Object&>(*record)); // throws if the class has no name, as it couldn't be saved
    const std::string& id = record->UUID();
    Record earlier;
    // Erased only after the loop, because Erase removes the very element of _byId on which the
    // loop stands.
    std::vector<Entries::iterator> gone;
    for (auto [known, end] = _byId.equal_range(id); known != end; ++known)
    {
        Entry& entry = *known->second;
        if (!entry.waiting && entry.record.expired())
            gone.push_back(known->second);
        if (!entry.waiting)
            continue;
        earlier = entry.waiting;
        if (earlier == record)
            continue;
        // Two records with one id must not both wait, or the older could overwrite the newer. The
        // earlier one is listened to again, as listening had stopped when it was queued.
        entry.StopWaiting(&Entry::isChanged);
        entry.StopWaiting(&Entry::isLate);
        Listen(*earlier);
    }
    for (const auto entry : gone)
        Erase(entry);
    // The old data under this id was to be deleted, so the new record must not inherit it. The
    // mark true lets KeepIfUsedAgain cancel the deletion once the new record is written.
    if (const auto pending = _pendingToClear.find(id); pending != _pendingToClear.end())
    {
        pending->second = true;
        earlier = nullptr;
    }
    if (Entry* const known = Find(*record))
        known->isTracked = true;
    else
    {
        const bool isImmortal = dynamic_cast<IImmortal*>(record.get()) != nullptr;
        const auto entry = _entries.insert(
            _entries.end(), {.id = id, .address = record.get(), .record = record, .isImmortal = isImmortal});
        _byId.emplace(id, entry);
        _byRecord[record.get()] = entry;
    }
    Listen(*record);
    return earlier;
}

// A file that can't be loaded gives the same result as no file: false.
bool StorageModel::TryLoad(IUnique& record)
{
    if (!IsHasSave(record))
        return false;
    try
    {
        _storage->Load(record);
        return true;
    }
    catch (const std::exception&) // already logged by the storage
    {
        return false;
    }
}

bool StorageModel::IsHasSave(const IUnique& record) const
{
    // A file that waits for its deletion already counts as gone.
    return !_pendingToClear.contains(record.UUID()) && _storage->IsHasSave(record);
}

void StorageModel::KeepCopy(const IUnique& record, const std::string& reason)
{
    Log::Error("The save " + record.UUID() + " holds " + reason);
    if (_storage->IsHasSave(record))
        _storage->KeepCopy(record.UUID());
}

std::filesystem::path StorageModel::KeepCopies(const std::string& name)
{
    return _storage->Folder().KeepCopies(name);
}

// Drops a waiting change without writing it; Release is the way to keep it.
void StorageModel::Untracking(const IUnique& record)
{
    Entry* const entry = Find(record);
    if (!entry)
        return;
    const Record alive = entry->record.lock(); // a waiting change may be the only thing that keeps the record alive
    StopListening(*alive);
    entry->StopWaiting(&Entry::isChanged);
    entry->StopWaiting(&Entry::isLate);
    // The entry of an immortal record stays, so SaveAll and ClearForNewGame still find the record
    // while it lives.
    if (!entry->isImmortal)
        Erase(_byRecord.at(&record));
}

void StorageModel::Release(const IUnique& record)
{
    Entry* const entry = Find(record);
    // The change is still written by its pass, after which Empty erases the entry.
    if (entry && entry->waiting)
        entry->isTracked = false;
    else
        Untracking(record);
}

StorageModel::Entry* StorageModel::Find(const IUnique& record)
{
    const auto found = _byRecord.find(&record);
    // An entry can outlive its record, so the address alone doesn't prove that the record is still
    // there.
    if (found == _byRecord.end() || found->second->record.expired())
        return nullptr;
    const Entries::iterator entry = found->second;
    // The id may have been set anew since the entry was made. The old place in _byId must go
    // first, since EraseId searches by the id that the entry holds.
    if (entry->id != record.UUID())
    {
        EraseId(entry);
        entry->id = record.UUID();
        _byId.emplace(entry->id, entry);
    }
    return &*entry;
}

StorageModel::Entries::iterator StorageModel::Erase(Entries::iterator entry)
{
    EraseId(entry);
    // The address may by now belong to a newer entry, which must stay.
    if (const auto found = _byRecord.find(entry->address); found != _byRecord.end() && found->second == entry)
        _byRecord.erase(found);
    return _entries.erase(entry);
}

void StorageModel::EraseId(Entries::iterator entry)
{
    // Several entries can share an id, so the one to remove is found by its iterator.
    for (auto [known, end] = _byId.equal_range(entry->id); known != end; ++known)
        if (known->second == entry)
        {
            _byId.erase(known);
            return;
        }
}

void StorageModel::Listen(IUnique& record)
{
    StopListening(record); // avoids a second subscription
    // Other kinds of IUnique have no such event; they are written by Save or SaveAll.
    if (auto* const data = dynamic_cast<DataBase*>(&record))
        data->OnDataChanged.Add(this, &StorageModel::OnDataChanged);
}

void StorageModel::StopListening(IUnique& record)
{
    if (auto* const data = dynamic_cast<DataBase*>(&record))
        data->OnDataChanged.Remove(this, &StorageModel::OnDataChanged);
}

void StorageModel::OnDataChanged(IUnique& record, DataBase::SaveTime saveTime)
{
    using enum DataBase::SaveTime;
    if (saveTime == None)
        throw std::logic_error("a record that is never saved was changed");
    if (Has(saveTime, Instantly))
        try
        {
            Save(record);
        }
        catch (const std::exception&) // already logged; the code that changed the record must go on
        {
            OnSaveFailed();
        }
    // A save time with both bits puts the record into both queues. Listening can stop, because the
    // pass writes the content of its own moment, later changes included.
    for (const auto& [bit, queue] : {std::pair(Deffered, &Entry::isChanged), std::pair(ChangeContext, &Entry::isLate)})
        if (Entry* const entry = Has(saveTime, bit) ? Find(record) : nullptr)
        {
            StopListening(record);
            entry->Wait(queue);
        }
}

void StorageModel::Save(const IUnique& record)
{
    try
    {
        Write(record);
    }
    catch (...)
    {
        Log::Exception("Can`t save changes: ");
        throw;
    }
}

void StorageModel::SaveIfChanged(const IUnique& record)
{
    Entry* const entry = Find(record);
    if (!entry || !entry->isChanged)
        return;
    // StopWaiting may drop the last reference to the record, so this one keeps it alive until it
    // is written.
    const Record waiting = entry->waiting;
    entry->StopWaiting(&Entry::isChanged);
    Listen(*waiting);
    // Goes through OnDataChanged so that a failure raises OnSaveFailed and is not thrown at the
    // caller.
    OnDataChanged(*waiting, DataBase::SaveTime::Instantly);
}

void StorageModel::Write(const IUnique& record)
{
    if (!_isWriting)
        return;
    _storage->Save(record);
    // The file now holds the new record; a deletion still pending from before would remove it.
    KeepIfUsedAgain(record);
}

void StorageModel::Write(const std::vector<Record>& records, const std::vector<std::string>& cleared)
{
    if (_isWriting)
        _storage->Change(records, cleared);
    // Set also when nothing was written, so that the pass still ends with its announcement.
    _isAwaited = true;
}

void StorageModel::KeepIfUsedAgain(const IUnique& record)
{
    // Only the mark true cancels the deletion. With false, Clear was called and no record was
    // tracked under the id since, so the file still goes.
    if (const auto pending = _pendingToClear.find(record.UUID()); pending != _pendingToClear.end() && pending->second)
        _pendingToClear.erase(pending);
}

void StorageModel::SaveChanged()
{
    // A handler of the events below may ask for a save itself; that call must not start a second
    // pass inside this one.
    if (IsSavingChanged || IsSavingAll)
        return;
    {
        const Flag flag(IsSavingChanged);
        // The handlers run before the queue is taken, so what they change is still part of this
        // pass.
        OnPackData();
        OnPreSaveChanged();
        // Must come before TakePendingToClear: it cancels the deletion of ids that are used again.
        // As arguments of one call, the two would have no fixed order, and the storage could
        // delete what it was just given.
        const std::vector<Record> records = TakeWaiting(&Entry::isChanged);
        Write(records, TakePendingToClear());
        _announcesChanged = true;
    }
    FinishIfStepped();
}

void StorageModel::SaveLateSavable()
{
    if (IsSavingLate || IsSavingAll)
        return;
    const Flag flag(IsSavingLate);
    // This pass deletes nothing and raises no event of success; a failure is still announced.
    Write(TakeWaiting(&Entry::isLate), {});
    FinishIfStepped();
}

std::vector<Record> StorageModel::TakeWaiting(bool Entry::*queue)
{
    // These pointers keep records without a model alive after Empty has let them go, until they
    // are written.
    std::vector<Record> records = Waiting(queue);
    for (const Record& record : records)
    {
        // Listening resumes only for records still in use; a released one is written this last
        // time.
        if (const Entry* const entry = Find(*record); entry && entry->isTracked)
            Listen(*record);
        KeepIfUsedAgain(*record);
    }
    Empty(queue);
    return records;
}

void StorageModel::SaveAll()
{
    if (IsSavingAll)
        return;
    {
        const Flag flag(IsSavingAll);
        // An exception in a handler is logged here and doesn't keep the rest from being saved.
        Guard("Error in OnPackData: ", [this] { OnPackData(); });
        Guard("Error in OnPreSaveAll:", [this] { OnPreSaveAll(); });
        std::vector<Record> records = Changed(); // some wait from places that the player has left
        // A record can be in both lists; the storage keeps one change for an id, so it is written
        // once. The queues are not emptied, so a waiting record is written again by its own pass.
        std::ranges::move(Tracked(), std::back_inserter(records));
        for (const Record& record : records)
            KeepIfUsedAgain(*record);
        Write(records, TakePendingToClear());
        _announcesAll = true;
    }
    FinishIfStepped();
}

void StorageModel::Update()
{
    if (_isAwaited && !_storage->Folder().IsChanging())
        Announce();
}

// Stepped games don't depend on how long the disk takes.
void StorageModel::FinishIfStepped()
{
    if (!Application::Current().Settings().isStepped)
        return;
    // Waits for the folder, so the result is announced in the same step as the save.
    _storage->Folder().Wait();
    Announce();
}

void StorageModel::Announce()
{
    // All flags are reset before any handler runs, so a save that a handler starts gets its own
    // announcement.
    _isAwaited = false;
    const bool isAll = std::exchange(_announcesAll, false), isChanged = std::exchange(_announcesChanged, false);
    // A problem is only logged, and the pass still counts as done; a failure below ends it with
    // OnSaveFailed in place of the events of success.
    for (const std::string& problem : _storage->Folder().TakeProblems())
        Log::Error("Can`t save " + problem);
    if (const std::string failure = _storage->Folder().Failure(); !failure.empty())
    {
        Log::Error("Can`t save changes: " + failure);
        OnSaveFailed();
        return;
    }
    if (isAll)
        Guard("Error in OnSaveAll: ", [this] { OnSaveAll(); });
    if (!isChanged)
        return;
    // While the handlers run, SaveChanged returns at once, so they can't start the next pass from
    // here.
    const Flag flag(IsSavingChanged);
    OnSaveChanged();
}

std::vector<Record> StorageModel::Tracked() const
{
    std::vector<Record> result;
    // Ordinary records come first, then the immortal ones, each group in the order of the entries.
    for (const bool isImmortal : {false, true})
        for (const Entry& entry : _entries)
            if (entry.isTracked && entry.isImmortal == isImmortal)
                if (const Record record = entry.record.lock())
                    result.push_back(record);
    return result;
}

std::vector<Record> StorageModel::Changed() const
{
    return Waiting(&Entry::isChanged);
}

std::vector<Record> StorageModel::LateSavable() const
{
    return Waiting(&Entry::isLate);
}

std::vector<Record> StorageModel::Waiting(bool Entry::*queue) const
{
    std::vector<Record> result;
    for (const Entry& entry : _entries)
        if (entry.*queue)
            result.push_back(entry.waiting);
    return result;
}

void StorageModel::Clear(const IUnique& record)
{
    // Nothing is deleted yet: the file goes with the next SaveChanged, SaveAll or
    // ClearPendingToClear. A new record that is tracked under this id before then turns the mark
    // to true.
    _pendingToClear[record.UUID()] = false;
}

void StorageModel::ClearPendingToClear()
{
    Write({}, TakePendingToClear());
}

std::vector<std::string> StorageModel::TakePendingToClear()
{
    std::vector<std::string> uuids;
    // Ids marked true are deleted, too: their new record hasn't been written yet, so the file
    // still holds the old data.
    for (const auto& [uuid, isUsedAgain] : std::exchange(_pendingToClear, {}))
        uuids.push_back(uuid);
    return uuids;
}

void StorageModel::ClearTracked()
{
    std::vector<std::string> uuids;
    // The ids must be collected before Forget, which erases entries.
    for (const Entry& entry : _entries)
        if (entry.isTracked && !entry.isImmortal)
            uuids.push_back(entry.id);
    for (const Record& record : Tracked())
        StopListening(*record);
    Forget(false);
    Write({}, uuids);
}

void StorageModel::ClearChanged()
{
    Empty(&Entry::isChanged);
}

void StorageModel::ClearLateSavable()
{
    Empty(&Entry::isLate);
}

void StorageModel::ClearAll()
{
    _storage->ClearAll();
    _pendingToClear.clear();
    // Forget keeps entries that still wait; the two calls of Empty then end the waiting and erase
    // them. Immortal entries stay tracked, so a later SaveAll writes their files again.
    Forget(false);
    Empty(&Entry::isChanged);
    Empty(&Entry::isLate);
}

void StorageModel::ClearAllWithImmortal()
{
    ClearAll();
    Forget(true);
}

void StorageModel::ClearForNewGame()
{
    // Starts with the ids found in the scenes, because an immortal record whose scene isn't loaded
    // has no live object here, and its file must stay.
    std::unordered_set<std::string> kept = ImmortalIds();
    std::vector<Record> records;
    for (const Entry& entry : _entries)
        if (const Record record = entry.isImmortal ? entry.record.lock() : nullptr)
        {
            records.push_back(record);
            kept.insert(record->UUID());
        }
    std::vector<std::string> cleared = _storage->Folder().Names();
    // With files A, B and C, and B immortal, A and C are deleted. B is written anew if its record
    // is alive, and otherwise left as it is.
    std::erase_if(cleared, [&](const std::string& id) { return kept.contains(id); });
    Write(records, cleared);
    _storage->Folder().Wait(); // or the new game could save its first records among those of the old one
    StopWriting();
}

void StorageModel::Empty(bool Entry::*queue)
{
    for (auto entry = _entries.begin(); entry != _entries.end();)
    {
        entry->StopWaiting(queue);
        // An entry stays while it is tracked or waits in the other queue. Erase returns the next
        // one, so the loop goes on correctly after a removal.
        entry = entry->isTracked || entry->waiting ? std::next(entry) : Erase(entry);
    }
}

// Ends tracking but leaves the queues alone: a change that already waits is still written, unless
// the queue is emptied first.
void StorageModel::Forget(bool isWithImmortal)
{
    for (auto entry = _entries.begin(); entry != _entries.end();)
    {
        if (!entry->isImmortal || isWithImmortal)
        {
            if (const Record record = entry->record.lock())
                StopListening(*record);
            entry->isTracked = false;
        }
        entry = entry->isTracked || entry->waiting ? std::next(entry) : Erase(entry);
    }
}

bool LoadRecord(const Record& record)
{
    return Core::Model<StorageModel>()->TryProcessing(record);
}
} // namespace Core::Storage
