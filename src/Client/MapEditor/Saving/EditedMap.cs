using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// The map that is being built, from its opening until the editor is left, including test play. It is backed up regularly, and if another editor has saved the
/// same map meanwhile, both versions are kept.
/// </summary>
public sealed class EditedMap
{
    private const string OpenMapKey = "___auto_save_tmp_id";

    private readonly Backup? _backup = Backup.TryCreate();
    private readonly Lock _writeLock = new();

    /// <summary>The file's text when this editor last read or wrote it.</summary>
    private string? _lastFileText;
    private string? _lastBackupText;
    private int _saveCount;
    private bool _isClosed;
    private SuspendedMap? _suspended;

    private EditedMap(string id, bool isForGallery)
    {
        (IsForGallery, Id) = (isForGallery, id);
        _lastFileText = MapFile.Read();
        if (_backup is null)
        {
            Debug.LogWarning("Can't create a backup file for the map");
        }
    }

    /// <summary>Null while no map is open.</summary>
    public static EditedMap? Current { get; private set; }

    public string Id
    {
        get;
        private set
        {
            field = value;
            // Foreign scripts may read the setting.
            PreferencesExt.SetString(OpenMapKey, FullId);
            PreferencesExt.Save();
        }
    }

    public bool IsForGallery { get; }

    /// <summary>The document that the editor loads; null for a new map.</summary>
    public MapEditorStroageData? Document { get; set; }

    /// <summary>The map as it was opened or saved last; if it differs now, there are unsaved changes.</summary>
    public string? SavedJson { get; private set; }

    /// <summary>Whether the player has confirmed that the map has no weapons, so that the game doesn't ask before every test.</summary>
    public bool IsFistFight { get; set; }

    /// <summary>Whether the player has confirmed that players may start without ground below them.</summary>
    public bool AllowsStartPointsInAir { get; set; }

    /// <summary>A message for the player as soon as the map is shown.</summary>
    public string? PendingMessage { get; set; }

    /// <summary>The camera's position when the editor was left for test play, and half the height that it showed.</summary>
    public (Vector3 Position, float Size)? View { get; set; }

    /// <summary>Whether its pieces are kept aside for test play.</summary>
    public bool IsSuspended => _suspended is not null;

    /// <summary>The id with a mark for gallery maps.</summary>
    private string FullId => IsForGallery ? Id + "_1" : Id;

    private MapFile MapFile => LocalMaps.GetFile(Id, IsForGallery);

    public static EditedMap Open(string id, bool isForGallery)
    {
        CloseKeepingBackup();
        return Current = new EditedMap(id, isForGallery);
    }

    /// <summary>The open map, or a new one, so that the map can be saved however the editor was opened.</summary>
    public static EditedMap CurrentOrNew() => Current ?? Open(LocalMaps.NewId(), isForGallery: false);

    /// <summary>
    /// Closes the map without saving or discarding it, for example when the player has left it for a friend's match. Its backup can be restored.
    /// </summary>
    public static void CloseKeepingBackup()
    {
        if (Current is { } map)
        {
            BackUpNow();
            map._suspended?.Discard();
            map.End(static backup => backup.Dispose());
        }
        Current = null;
    }

    public void Suspend(MapObjectRoot root) => _suspended = root.Suspend();

    /// <summary>The pieces that were kept aside; null if the map isn't back from test play.</summary>
    internal SuspendedMap? TakeSuspended()
    {
        var suspended = _suspended;
        _suspended = null;
        return suspended;
    }

    /// <summary>Backs up the map in the editor, if there is one. Not during test play: the last backup is complete then, but the scene isn't.</summary>
    public static void BackUpNow()
    {
        if (MapObjectRoot.ins is { Edited: { IsSuspended: false, SavedJson: not null } edited } root)
        {
            edited.PrepareBackup(root)();
        }
    }

    /// <summary>Returns a function that backs up the map as it is now, if it has changed. Any thread may call it, and it returns false on failure.</summary>
    public Func<bool> PrepareBackup(MapObjectRoot root)
    {
        var (map, saveCount) = (MapWriter.Write(root), _saveCount);
        return () => WriteBackup(map, saveCount);
    }

    /// <summary>Call it when the map was just opened or saved: until it changes, there is nothing to back up or to lose.</summary>
    public void MarkAsSaved(MapObjectRoot root)
    {
        SavedJson = root.SerializeToJson(mergeColliders: true);
        lock (_writeLock)
        {
            _lastBackupText = MapWriter.Write(root).ToShortJson();
        }
    }

    /// <summary>Returns false when the file can't be written; the map keeps its backup then.</summary>
    public bool Save(string json)
    {
        // A damaged file, of which only the previous version can be read, may be overwritten.
        if (MapFile.Read(out var isPreviousVersion) is { } currentText && !isPreviousVersion && currentText != _lastFileText && currentText != json)
        {
            Id = LocalMaps.NewId();
            UIPopMsg.Show("This map was changed elsewhere: yours is saved as a copy");
        }
        if (!MapFile.Write(json))
        {
            UIPopMsg.Show("It couldn't be saved. Is the disk full?");
            return false;
        }
        SavedJson = _lastFileText = json;
        lock (_writeLock)
        {
            _saveCount++;
            _backup?.File.Delete();
        }
        LocalMaps.UpdateLocalMapTime(Id);
        return true;
    }

    private bool WriteBackup(Serializable.Map map, int saveCount)
    {
        lock (_writeLock)
        {
            var json = map.ToShortJson();
            // A version saved meanwhile is newer, and a closed map needs no backup any more.
            if (_isClosed || json == _lastBackupText || saveCount != _saveCount)
            {
                return true;
            }
            if (_backup?.Write(json, FullId) != true)
            {
                return false;
            }
            _lastBackupText = json;
            return true;
        }
    }

    /// <summary>Closes the map when the editor is left, and deletes its backup.</summary>
    public static void Close()
    {
        Current?.End(static backup => backup.Delete());
        // The backup is deleted already, and a closed map gets no new one.
        CloseKeepingBackup();
        ForgetOpenMap();
    }

    /// <summary>Forgets which map was open last, since there is nothing to restore.</summary>
    internal static void ForgetOpenMap() => PreferencesExt.DeleteKey(OpenMapKey);

    /// <summary>Marks the map as closed, so that a pending backup on another thread isn't written. Only the first call releases the backup.</summary>
    private void End(Action<Backup> release)
    {
        lock (_writeLock)
        {
            if (!_isClosed && _backup is not null)
            {
                release(_backup);
            }
            _isClosed = true;
        }
    }
}
