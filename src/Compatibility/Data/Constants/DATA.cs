/*
 * Collects template paths, display texts and a few numbers as constants, and forwards one path
 * from the engine. Texts with numbered placeholders must be formatted before they are shown, with
 * as many arguments as they have placeholders.
 */
namespace Client.Data;

/// <summary>Texts of the older screens, and numbers that have no effect on the game.</summary>
public static class DATA
{
    public const string UI_PREFABS_FILE_BATTLE = "Templates/ui/Battle";
    public const string UI_PREFABS_FILE_DIRINPUT = "Templates/ui/DirInput";
    public const string UI_PREFABS_FILE_PUBLIC = "Templates/ui/Public";
    public const string UI_PREFABS_FILE_LOGIN = "Templates/ui/Login";
    /// <summary>
    /// The percent sign is literal text, so the first argument counts to 100: 50 shows as 50%.
    /// </summary>
    public const string UI_LOADING = "加载中 {0}%  {1}";

    /// <summary>The time until the revival.</summary>
    public const string UI_DEATH_ALIVE_TIME = "复活剩余时间:{0} 秒";
    public const string UI_PLAYING_VIDEOMODE = "播放录像中";
    public const string UI_WAIT_INFO_DEFAULT = "等待中";
    public const string UI_WAIT_INFO_OTHERS = "已进入房间，请等待";
    public const string UI_WAIT_ENTER = "正在加入游戏，请稍后";
    public const string UI_RECONNECTING = "重新连接服务器中";
    public const string UI_INFO_XY = "X:{0} Y:{1}";
    public const string UI_FPSMS = "FPS:{0} {1}ms";
    public const string UI_FRAME = "Frame:{0}";
    public const string EMPTY_STRING = "";
    public const string ADD_STRING = "+++";
    /// <summary>
    /// Radians in a degree, pi / 180 rounded: 90 * 0.0174533 is about 1.5708.
    /// </summary>
    public const float ONE_DEGREE = 0.0174533f;
    public const int HERO_ALIVE_TICK = 4800;
    public const float DEFAULT_JUMP_SPEED = 0.2f;
    public const float GRAVITY_RATIO = 0.05f;

    public static string dataPath => Application.dataPath;
}
