using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Client.Core;
using Client.Data;

namespace Client.Maps;

/// <summary>
/// The local player's own maps, by their ids; those for the public gallery have a suffix in their file names. They are in
/// <see cref="LocalStorageMapTmp"/>, downloaded maps in <see cref="LocalStorageMap"/>.
/// </summary>
public static class LocalMaps
{
    private const string TimesKey = "__local_map_version_time";

    public static MapFile GetFile(string id, bool isForGallery = false)
    {
        var name = $"{LocalStorageMapTmp.ins.OwnerId}_{id}{(isForGallery ? "_1" : "")}.json";
        return new(SafePath.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), name) ?? throw new ArgumentException($"Invalid map id: \"{id}\""));
    }

    public static bool IsId([NotNullWhen(true)] string? id) => !string.IsNullOrEmpty(id) && id.All(char.IsAsciiLetterOrDigit);

    /// <summary>An id that no map has yet.</summary>
    public static string NewId()
    {
        var id = Utils.GetTimestampMiliseconds() + Utils.GetServerTimestampSeconds();
        while (IsLocalMapExist(id.ToString(CultureInfo.InvariantCulture)))
        {
            id++;
        }
        return id.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>An ordinary map of this id, else one for the gallery; null when there is neither.</summary>
    public static MapFile? Find(string? id, out bool isForGallery)
    {
        isForGallery = false;
        if (!IsId(id))
        {
            return null;
        }
        var file = GetFile(id);
        if (file.Read() is null)
        {
            file = GetFile(id, true);
            isForGallery = file.Read() is not null;
            return isForGallery ? file : null;
        }
        return file;
    }

    /// <summary>
    /// The ids of the player's ordinary maps, the last changed first. Files with other names, such as copies made by hand, can't be opened and are
    /// left out.
    /// </summary>
    public static List<string> All() =>
        [.. LocalStorageMapTmp.ins.GetExistAllFileWithoutExt().Where(IsId).OrderByDescending(static id => File.GetLastWriteTimeUtc(GetFile(id).Path))];

    public static bool IsLocalMapExist(string? id) => Find(id, out _) is not null;

    /// <summary>Whether there is an ordinary map of this id with anything in it.</summary>
    public static bool IsLocalMapValid(string? id) =>
        Find(id, out var isForGallery)?.Read() is { } json && !isForGallery && Serializable.Map.FromJson(json)!.HasContent;

    public static string? GetLocalMapName(string? id) => Read(id)?.name;

    public static string? GetLocalMapBrief(string? id) => Read(id)?.brief;

    public static bool ModifyLocalMapName(string? id, string? name) => !string.IsNullOrEmpty(name) && Modify(id, map => map.name = name);

    public static bool ModifyLocalMapBrief(string? id, string? brief) => !string.IsNullOrEmpty(brief) && Modify(id, map => map.brief = brief);

    /// <summary>Moves a downloaded map to the player's own.</summary>
    public static bool SwapToLocalMap(string? id)
    {
        if (string.IsNullOrEmpty(id) || LocalStorageMap.ins.GetLocalPathIfExist(id + ".json") is not { } path
            || new MapFile(path).Read() is not { } json || !GetFile(id).Write(json) || !new MapFile(path).Delete())
        {
            return false;
        }
        LocalStorageMapCaptureImage.ins.DeleteFiles(id, "_*_*.jpg");
        UpdateLocalMapTime(id);
        return true;
    }

    /// <summary>False when there is no such map, or it can't be deleted.</summary>
    public static bool Delete(string? id)
    {
        DeletePreviews(id);
        // Damaged maps can be deleted too, since they are in the list like all others.
        return IsId(id) && (GetFile(id) is { Exists: true } ordinary ? ordinary : GetFile(id, true)) is { Exists: true } file && file.Delete();
    }

    /// <summary>Sets the time of the map's last change to now, and deletes its outdated previews.</summary>
    public static void UpdateLocalMapTime(string id)
    {
        DeletePreviews(id);
        UpdateLocalMapTargetTime(id, Utils.GetServerTimestampSeconds().ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Deletes the previews of one of the player's own maps.</summary>
    public static void DeletePreviews(string? id) => LocalStorageMapCaptureImage.ins.DeleteFiles("tmp" + id, "_*_*.jpg");

    /// <summary>Sets the time of a map's last change, in Unix seconds as text.</summary>
    public static void UpdateLocalMapTargetTime(string id, string time)
    {
        if ((id + time).AsSpan().ContainsAny(':', ','))
        {
            Debug.LogWarning($"Invalid time for map {id}: {time}");
            return;
        }
        var times = Json.Decode(PreferencesExt.GetString(TimesKey));
        times[id] = time;
        PreferencesExt.SetString(TimesKey, times.ToJson());
        PreferencesExt.Save();
    }

    private static Serializable.Map? Read(string? id) => Serializable.Map.FromJson(Find(id, out _)?.Read());

    private static bool Modify(string? id, Action<Serializable.Map> change)
    {
        if (Find(id, out _) is not { } file || Serializable.Map.FromJson(file.Read()) is not { } map)
        {
            return false;
        }
        change(map);
        return file.Write(map.ToJson());
    }
}
