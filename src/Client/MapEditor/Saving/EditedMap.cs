using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// The map that is being built, from the moment it is opened until the editor is left; test play lies in between. Nothing of it is lost: it is
/// put down all the time, and what somebody else has saved meanwhile stays beside it.
/// </summary>
public sealed class EditedMap
{
    private const string OpenMap = "___auto_save_tmp_id";

    private readonly Backup? _backup = Backup.Take();
    private readonly Lock _writing = new();

    /// <summary>What the file held when this editor saw it last.</summary>
    private string? _seen;
    private string? _putDown;
    private int _saves;
    private bool _isClosed;
    private HeldMap? _held;

    private EditedMap(string id, bool isGallery)
    {
        (IsGallery, Id) = (isGallery, id);
        _seen = File.Read();
        if (_backup is null)
        {
            Debug.LogWarning("There is no place for a backup of the map.");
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
            // Scripts ask for it.
            PreferencesExt.SetString(OpenMap, FullId);
            PreferencesExt.Save();
        }
    }

    public bool IsGallery { get; }

    /// <summary>What the editor begins with; null for a new map.</summary>
    public MapEditorStroageData? Document { get; set; }

    /// <summary>The map as it was opened or saved last: nobody misses what has been done since then if that is nothing.</summary>
    public string? Kept { get; private set; }

    /// <summary>There shall be no weapons: nobody wants to say so before every test.</summary>
    public bool IsFistFight { get; set; }

    /// <summary>Players may begin with nothing below them.</summary>
    public bool BeginsInTheAir { get; set; }

    /// <summary>What the player has to know as soon as the map shows.</summary>
    public string? News { get; set; }

    /// <summary>Where the editor looked when it was left for test play, and half the height that it showed.</summary>
    public (Vector3 Place, float Size)? View { get; set; }

    /// <summary>Its pieces wait for the end of a test.</summary>
    public bool IsHeld => _held is not null;

    /// <summary>Tells the kind, too.</summary>
    private string FullId => IsGallery ? Id + "_1" : Id;

    private MapFile File => LocalMaps.FileOf(Id, IsGallery);

    public static EditedMap Open(string id, bool isGallery)
    {
        LetGo();
        return Current = new EditedMap(id, isGallery);
    }

    /// <summary>Whichever way leads into the editor: what is built can be kept.</summary>
    public static EditedMap CurrentOrNew() => Current ?? Open(LocalMaps.NewId(), false);

    /// <summary>The editor was left without a decision, to follow a friend's call for example: what was put down counts as left over.</summary>
    public static void LetGo()
    {
        if (Current is { } map)
        {
            PutDownNow();
            map._held?.Discard();
            map.End(static backup => backup.Dispose());
        }
        Current = null;
    }

    public void Hold(MapObjectRoot root) => _held = root.Hold();

    /// <summary>Null when the map isn't back from a test.</summary>
    internal HeldMap? TakeHeld()
    {
        var held = _held;
        _held = null;
        return held;
    }

    /// <summary>Puts down what stands in the editor, if there is one. While a map is tried out, what was put down before is whole, and the editor isn't.</summary>
    public static void PutDownNow()
    {
        if (MapObjectRoot.ins is { Edited: { IsHeld: false, Kept: not null } edited } root)
        {
            edited.PutDown(root)();
        }
    }

    /// <summary>Gives what writes the map of this moment beside the file, if changed. Any thread may call it; false means failure.</summary>
    public Func<bool> PutDown(MapObjectRoot root)
    {
        var (map, saves) = (MapWriter.Write(root), _saves);
        return () => PutDown(map, saves);
    }

    /// <summary>The map has just been opened or saved: until it changes there is nothing to put down, or to lose.</summary>
    public void Settle(MapObjectRoot root)
    {
        Kept = root.SerializeToJson(true);
        lock (_writing)
        {
            _putDown = MapWriter.Write(root).ToShortJson();
        }
    }

    /// <summary>False when it can't be written: then the map stays open, and its backup stays.</summary>
    public bool Save(string json)
    {
        if (File.Read(out var isEarlier) is { } there && !isEarlier && there != _seen && there != json)
        {
            Id = LocalMaps.NewId();
            UIPopMsg.Show("This map was changed elsewhere: yours is saved as a copy");
        }
        if (!File.Write(json))
        {
            UIPopMsg.Show("It couldn't be saved. Is the disk full?");
            return false;
        }
        Kept = _seen = json;
        lock (_writing)
        {
            _saves++;
            _backup?.File.Delete();
        }
        LocalMaps.UpdateLocalMapTime(Id);
        return true;
    }

    private bool PutDown(Serializable.Map map, int saves)
    {
        lock (_writing)
        {
            var json = map.ToShortJson();
            // What has been saved meanwhile is newer, and whoever has left the map doesn't want it back.
            if (_isClosed || json == _putDown || saves != _saves)
            {
                return true;
            }
            if (_backup?.Write(json, FullId) != true)
            {
                return false;
            }
            _putDown = json;
            return true;
        }
    }

    /// <summary>The editor is left: what was put down isn't needed any more.</summary>
    public static void Close()
    {
        Current?.End(static backup => backup.Discard());
        LetGo();
        Forget();
    }

    /// <summary>Nothing of the map that was open last needs to be brought back.</summary>
    internal static void Forget() => PreferencesExt.DeleteKey(OpenMap);

    /// <summary>Another thread may still be about to write: it finds the map closed. The first end counts.</summary>
    private void End(Action<Backup> letGo)
    {
        lock (_writing)
        {
            if (!_isClosed && _backup is not null)
            {
                letGo(_backup);
            }
            _isClosed = true;
        }
    }
}
