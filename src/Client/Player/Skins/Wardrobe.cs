using Client.Data;

namespace Client.Player;

/// <summary>The skins that the local player has chosen, and those of bots, by the ids of <see cref="ConfigSkins"/>.</summary>
public static class Wardrobe
{
    private const string Preference = "skins";

    /// <summary>What a bot can wear besides its head skin: a suit, an extra, or neither.</summary>
    private const int BotOutfitCount = 3;

    public static SkinItem[] All => ConfigLoader.ins?.GetConfig<ConfigSkins>()?.items ?? [];

    public static SkinItem[] OfKind(string kind) => Array.FindAll(All, item => item.kind.ToString() == kind);

    /// <summary>Begins a choice of skins to try on.</summary>
    public static OutfitPreview StartPreview() => new();

    /// <summary>The part ids of several skins together, by slot; unknown skins are left out.</summary>
    public static List<string>?[] GetParts(IReadOnlyCollection<int> ids)
    {
        var parts = SkinParts.Create();
        var items = All.Where(item => ids.Contains(item.id)).ToArray();
        var hasHeadSkin = Array.Exists(items, static item => item.kind == SkinItemKind.Head);
        foreach (var item in items)
        {
            foreach (var slot in item.places)
            {
                if (slot != SkinPartType.Head || item.kind == SkinItemKind.Head || !hasHeadSkin)
                {
                    parts.Add((int)slot, item.name);
                }
            }
        }
        return parts;
    }

    /// <summary>Adds a skin and removes those that don't go with it, or takes the skin off if it is worn.</summary>
    public static List<int> Change(IReadOnlyCollection<int> worn, int id)
    {
        if (worn.Contains(id) || Array.Find(All, item => item.id == id) is not { } added)
        {
            return [.. worn.Where(each => each != id)];
        }
        return [.. All.Where(item => worn.Contains(item.id) && !Excludes(added, item)).Select(static item => item.id), id];
    }

    /// <summary>Saves what the player wears from now on, also in matches and after the next start.</summary>
    public static void Save(IReadOnlyCollection<int> ids)
    {
        SkinInfomation.Save(FindHeadgear(ids));
        Preferences.SetString(Preference, string.Join(' ', ids.Where(static id => !IsHeadgear(id))));
        Preferences.Save();
        Load();
        DressSelf();
    }

    /// <summary>Dresses the local player's fighter in the chosen skins.</summary>
    public static void DressSelf()
    {
        if (PlayerRootScript.self is { Skin: { } clothes } self)
        {
            StaticData.JointRenderVisibleVue = clothes.Wear(StaticData.GetSelfSkins());
            var isTemporary = false;
            var ids = StaticData.Get3dSkinIds(ref isTemporary);
            ApplyHeadgear(self, TryUseSkin.ins is { } trial && !CoversHead(ids) ? [.. ids, trial.SkinId] : ids);
        }
    }

    /// <summary>Dresses a fighter in these skins, whatever its profile contains.</summary>
    public static void Dress(PlayerRootScript fighter, IReadOnlyCollection<int> ids)
    {
        fighter.Skin.Alive()?.Wear(GetParts(ids));
        ApplyHeadgear(fighter, ids);
    }

    /// <summary>Bots don't wear the player's own suit: some suits hide the color, and players would mistake the bot for their own fighter.</summary>
    /// <param name="names">The names of the bots in the seats before it, and its own. They decide what it wears.</param>
    public static void DressBot(PlayerRootScript bot, params IEnumerable<string> names)
    {
        var selection = ChooseBotSkins(names);
        selection.RemoveAll(static id => StaticData.s_SkinIds.Contains(id) && Array.Exists(All, item => item.id == id && item.kind == SkinItemKind.Suit));
        Dress(bot, selection);
    }

    /// <summary>Puts on the headgear among these skins, and notes whether special levels may put a costume on the fighter: not over a suit.</summary>
    public static void ApplyHeadgear(PlayerRootScript fighter, IReadOnlyCollection<int> ids)
    {
        fighter.info.skinid = FindHeadgear(ids);
        fighter.info.specialSkinid = Array.Exists(All, item => item.kind == SkinItemKind.Suit && ids.Contains(item.id)) ? 0 : 1;
        if (fighter.Skin.Alive() is { IsHiddenByCostume: false })
        {
            Costumes.RemoveAll(fighter.gameObject);
            Costumes.PutOnHead(fighter.gameObject, fighter.info.skinid);
        }
    }

    /// <summary>The first of these skins that is an object on the head, such as a hat; 0 for none.</summary>
    public static int FindHeadgear(IEnumerable<int> ids) => ids.FirstOrDefault(IsHeadgear);

    /// <summary>Loads the skins that the player has saved.</summary>
    public static void Load()
    {
        StaticData.ClearSelfSkinid();
        if (SkinInfomation.currentSkinID > 0)
        {
            StaticData.Set3dSkinId(SkinInfomation.currentSkinID);
        }
        foreach (var text in Preferences.GetString(Preference, "").Split(' '))
        {
            if (int.TryParse(text, out var id))
            {
                StaticData.Set3dSkinId(id);
            }
        }
        StaticData.type_to_id = GetParts(StaticData.s_SkinIds);
    }

    /// <summary>
    /// The skins of a bot, which always looks the same so that players recognize it. It only takes other skins if a bot before it already wears these.
    /// </summary>
    /// <param name="names">The names of the bots who choose before it, and its own.</param>
    public static List<int> ChooseBotSkins(params IEnumerable<string> names)
    {
        List<int> worn = [], result = [];
        foreach (var name in names)
        {
            // A hash of the name, so that the choice is the same on all clients.
            var hash = name.Aggregate(17, static (sum, letter) => unchecked(sum * 31 + letter)) & int.MaxValue;
            result = [Pick(SkinItemKind.Head, hash, worn)];
            if (hash / 7 % BotOutfitCount == 0)
            {
                result.Add(Pick(SkinItemKind.Suit, hash / 5, worn));
            }
            else if (hash / 7 % BotOutfitCount == 1)
            {
                result.Add(Pick(SkinItemKind.Extra, hash / 3, worn));
            }
            worn.AddRange(result);
        }
        return result;
    }

    private static int Pick(SkinItemKind kind, int number, List<int> worn)
    {
        var items = Array.FindAll(All, item => item.kind == kind);
        return items.Skip(number % Math.Max(1, items.Length)).Concat(items).FirstOrDefault(item => !worn.Contains(item.id))?.id ?? 0;
    }

    private static bool Excludes(SkinItem added, SkinItem worn) =>
        added.kind == worn.kind
            && (added.kind != SkinItemKind.Extra || added.places.Intersect(worn.places).Any() || IsHeadgear(added.id) && IsHeadgear(worn.id));

    private static bool CoversHead(IReadOnlyCollection<int> ids) =>
        Array.Exists(All, item => ids.Contains(item.id) && (item.kind == SkinItemKind.Head || IsHeadgear(item.id)));

    private static bool IsHeadgear(int id) => SkinInfoData.FindHeadPlacement(id) is not null;
}
