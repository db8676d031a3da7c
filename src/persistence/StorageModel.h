#pragma once

#include "engine/scene/Component.h"
#include "persistence/StorageFiles.h"

#include <list>

namespace Core::Storage
{
// Loads, writes and deletes the saved records of the running game. A model passes its record on when it is enabled;
// from then on, each ChangeData saves the record, at once or by the next pass over the changed ones, as its SaveTime
// says. Leaving the game also saves the changed records; a pause or a kill saves nothing.
//
// A pass is saved as a whole: a game that is killed continues with all of it or with nothing of it. It is written in
// the background, and announced when it is on disk. Errors are logged, reported by OnSaveFailed, and the next pass
// tries again; code that changes or saves a record needn't handle them.
class StorageModel : public Component
{
public:
    StorageModel();
    ~StorageModel() override;
    void OnEnable() override;
    void Update() override;

    IStorage& Storage() const { return *_storage; }
    std::filesystem::path SaveRootPath() const { return _storage->RootPath(); }

    // Tracks the record and loads it. Returns false if there was nothing to load; then the record keeps its defaults.
    bool TryProcessing(const Record& record);
    // Does this for all records, and returns whether every one was loaded.
    template <class T>
    bool TryProcessing(const std::vector<std::shared_ptr<T>>& records)
    {
        bool areLoaded = true;
        for (const std::shared_ptr<T>& record : records)
            areLoaded &= TryProcessing(Record(record));
        return areLoaded;
    }
    void Tracking(const Record& record);
    bool TryLoad(IUnique& record);
    bool IsHasSave(const IUnique& record) const;
    // For a record with data that the game doesn't know: copies its file before that data is lost.
    void KeepCopy(const IUnique& record, const std::string& reason);
    // Copies the files of all records into a new folder of this name, which it returns; throws if it can't.
    std::filesystem::path KeepCopies(const std::string& name);
    // Later and waiting changes of the record are no longer saved. SaveAll still writes immortal records.
    void Untracking(const IUnique& record);
    // The same, but a waiting change is still written. For records whose owner is unloaded with its scene.
    void Release(const IUnique& record);

    void Save(const IUnique& record); // now; throws if it can't
    void SaveIfChanged(const IUnique& record);
    void SaveChanged(); // also deletes the files of cleared records
    void SaveAll();     // the same, and writes every tracked record
    void SaveLateSavable();

    void Clear(const IUnique& record); // the file is deleted by the next SaveChanged or SaveAll
    void ClearPendingToClear();
    void ClearTracked(); // deletes the files of all but immortal records
    void ClearChanged();
    void ClearLateSavable();
    void ClearAll(); // the files of all records, tracked or not
    void ClearAllWithImmortal();
    // For a new game: keeps only immortal records, as they are at the moment. Nothing else is written afterwards.
    void ClearForNewGame();
    // Nothing is written any more until the scenes are loaded again: objects that still run have the old state.
    void StopWriting() { _isWriting = false; }
    bool IsWriting() const { return _isWriting; }

    std::vector<Record> Tracked() const; // immortal ones last
    std::vector<Record> Changed() const;
    std::vector<Record> LateSavable() const;

    bool IsSavingAll = false;
    bool IsSavingChanged = false;
    bool IsSavingLate = false;

    // Raised before a pass, so that objects which keep their state elsewhere can write it into their records.
    Event<> OnPackData;
    Event<> OnPreSaveAll;
    Event<> OnPreSaveChanged;
    // Raised when the pass is on disk.
    Event<> OnSaveAll;
    Event<> OnSaveChanged;
    Event<> OnSaveFailed;

private:
    struct Entry;
    using Entries = std::list<Entry>;

    void OnDataChanged(IUnique& record, DataBase::SaveTime saveTime);
    Entry* Find(const IUnique& record);
    void Listen(IUnique& record);
    void StopListening(IUnique& record);
    Record Track(const Record& record);
    void Write(const IUnique& record);
    void Write(const std::vector<Record>& records, const std::vector<std::string>& cleared);
    std::vector<Record> TakeWaiting(bool Entry::*queue);
    std::vector<std::string> TakePendingToClear();
    void KeepIfUsedAgain(const IUnique& record);
    void FinishIfStepped();
    void Announce();
    std::vector<Record> Waiting(bool Entry::*queue) const;
    void Empty(bool Entry::*queue);
    void Forget(bool isWithImmortal);
    Entries::iterator Erase(Entries::iterator entry);
    void EraseId(Entries::iterator entry);

    std::unique_ptr<StorageFiles> _storage;
    bool _isWriting = true;
    bool _isAwaited = false;                               // records were passed on to be written
    bool _announcesAll = false, _announcesChanged = false; // when they are on disk
    Entries _entries;                                      // in the order in which they were tracked
    std::unordered_map<const IUnique*, Entries::iterator> _byRecord;
    std::unordered_multimap<std::string, Entries::iterator> _byId;
    std::map<std::string, bool> _pendingToClear; // true: tracked again since then, so its new file must stay
};
} // namespace Core::Storage
