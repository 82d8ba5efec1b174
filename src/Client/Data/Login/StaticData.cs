using System.Globalization;

namespace Client.Data;

/// <summary>
/// What the game knows about the player who is logged in and about this session. The scripts fill most of it.
/// </summary>
public static partial class StaticData
{
    /// <summary>Whether the splash film has ended.</summary>
    public static bool splash_has_play;
    /// <summary>The number of the player's portrait.</summary>
    public static int head;
    public static string name = "";
    /// <summary>A second name for matches, passed on to scripts. The game itself shows <see cref="name"/>.</summary>
    public static string battle_name = "";
    public static int sex;
    public static int lv;
    /// <summary>An achievement, as text for the scripts of the other players.</summary>
    public static string achieve = "";
    public static int battle_season_t1_score = 100;
    /// <summary>Sent to the server, which ignores it.</summary>
    public static int map_pool_num;
    /// <summary>The player's id as a number; 0 until it is set.</summary>
    public static long luuid;
    /// <summary>The player's id as text; null until it is set.</summary>
    public static string? uuid;
    public static byte colorId;
    /// <summary>The player's place in a finished match with teams or season scores; otherwise 0.</summary>
    public static int myRank;

    // A dead fighter's soul, with which a teammate can revive the fighter.

    /// <summary>Where it begins: 1 or 4 at the place of death, 2 beside it.</summary>
    public static int sphere_gen_pos = 1;
    /// <summary>Its distance to the side and upwards if it begins beside the place of death.</summary>
    public static int sphere_gen_radius = 2;
    /// <summary>The size to which it shrinks, in percent.</summary>
    public static int sphere_gen_min = 40;
    /// <summary>The seconds in which it shrinks.</summary>
    public static int sphere_gen_duration = 10;
    /// <summary>A factor for the speed at which players steer it.</summary>
    public static float sphere_move_speed = 1;
    /// <summary>In levels without start points, how far from the middle it flies at most: the level's width and height, divided by this.</summary>
    public static int sphere_bound = 10;
    /// <summary>How many souls each player may leave in a level.</summary>
    public static int TeamReliveMaxCount = 2;

    /// <summary>The result of the last check for a new version.</summary>
    public static CheckResult ClientVersionHotUpdateStatus;

    /// <summary>What fighters can say, by the number of the phrase.</summary>
    public static Dictionary<string, string> HeadWord = [];
    public static bool hasSetWord;

    /// <summary>Sets the player's id. A text that isn't a number changes nothing.</summary>
    public static void SetUUID(string id)
    {
        if (long.TryParse(id, CultureInfo.InvariantCulture, out var number))
        {
            (luuid, uuid) = (number, id);
            // Players who log in late keep their fighter.
            IFighterAppearance.Live?.SetOwnAccount(number);
        }
        else
        {
            Debug.LogError("SetUUID error " + id);
        }
    }

    /// <summary>Raised for the plug-in service, with the player's id and name.</summary>
    public static event Action<string, string>? PlayerLoggedIn;

    /// <summary>Notifies the plug-in service that the player has logged in.</summary>
    public static void SetNimbraStart(string uuid, string nickname)
    {
        Debug.Log("SetNimbraStart");
        SafeInvoker.CallAll(PlayerLoggedIn, uuid, nickname);
    }

    /// <summary>Adds a phrase that fighters can say; the id is its number.</summary>
    public static void SetHeadWord(string id, string text)
    {
        HeadWord[id] = text;
        hasSetWord = true;
    }
}
