namespace Client.Data;

/// <summary>Values that hold for the whole game and never change.</summary>
public static class CONST
{
    public static class Config
    {
        // Which limbs are drawn, a bit for each; head and torso count, too.
        public const short JOINT_ALL_VISIBLE = 63;
        public const short JOINT_ALL_UNVISIBLE = 0;
        // The display's highest frame rate and its vertical sync, despite the names.
        public const int FRAME_RATE_PYHSICS = 60;
        public const int VSYNC_COUNT_PYHSICS = 1;

        // The body parts of each limb: "hands" are whole arms.
        public static readonly SkinPartType[] LeftHands = [SkinPartType.Arm_Left, SkinPartType.Elbow_Left, SkinPartType.Hand_Left];
        public static readonly SkinPartType[] RightHands = [SkinPartType.Arm_Right, SkinPartType.Elbow_Right, SkinPartType.Hand_Right];
        public static readonly SkinPartType[] LeftLegs = [SkinPartType.Leg_Left, SkinPartType.Knee_Left];
        public static readonly SkinPartType[] RightLegs = [SkinPartType.Leg_Right, SkinPartType.Knee_Right];
        public static readonly SkinPartType[] MainTorsos = [SkinPartType.Torso, SkinPartType.Neck, SkinPartType.Hip];
        public static readonly SkinPartType[] MainHeads = [SkinPartType.Head];
    }

    public static class Game
    {
        /// <summary>Tells the player that the graphics quality was lowered because of a low frame rate.</summary>
        public const string GAME_CLIENT_PROFILE_CHECK_CENTER_MSG = "系统检测到当前帧数较低,已将您的画质显示设置为流畅";
    }

    public static class Layer
    {
        public const int PlayerMin = 20;
        public const int PlayerMax = 26;
        public const int Bullet = 17;

        public static bool IsPlayerLayer(int layer) => layer is >= PlayerMin and <= PlayerMax;
    }

    public static class UI
    {
        public const string COMMON_DIALOG_OK = "确定";
        public const string COMMON_DIALOG_YES = "确定";
        public const string COMMON_DIALOG_NO = "取消";
    }
}
