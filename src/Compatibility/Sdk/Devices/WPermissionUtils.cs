using System.Globalization;

namespace Client.Sdk;

/// <summary>Requests permissions on devices that need them, and calls other functions of the device.</summary>
public static class WPermissionUtils
{
    private const string Activity = "activity";
    private const int RequestCode = 999;
    private const string UpdateResponse = "lebian_queryupdate_callback";

    public enum ePermission
    {
        READ_CONTACTS = 0,
        WRITE_CONTACTS = 1,
        GET_ACCOUNTS = 2,
        READ_PHONE_STATE = 3,
        READ_CALL_LOG = 4,
        WRITE_CALL_LOG = 5,
        CALL_PHONE = 6,
        USE_SIP = 7,
        PROCESS_OUTGOING_CALLS = 8,
        ADD_VOICEMAIL = 9,
        READ_CALENDAR = 10,
        WRITE_CALENDAR = 11,
        CAMERA = 12,
        BODY_SENSORS = 13,
        ACCESS_FINE_LOCATION = 14,
        ACCESS_COARSE_LOCATION = 15,
        READ_EXTERNAL_STORAGE = 16,
        WRITE_EXTERNAL_STORAGE = 17,
        RECORD_AUDIO = 18,
        READ_SMS = 19,
        RECEIVE_WAP_PUSH = 20,
        RECEIVE_MMS = 21,
        RECEIVE_SMS = 22,
        SEND_SMS = 23,
        READ_CELL_BROADCASTS = 24,
    }

    /// <summary>The result of an external updater; 0 until it has responded.</summary>
    public static int LebianResult { get; private set; }

    /// <summary>The device's name for a permission; empty for an unknown one.</summary>
    public static string GetPermissionManifest(ePermission permission) => !Enum.IsDefined(permission) ? ""
        : (permission == ePermission.ADD_VOICEMAIL ? "com.android.voicemail.permission." : "android.permission.") + permission;

    public static bool HasGetPermission(ePermission permission) =>
        DeviceCalls.TryCall("", false, Activity, "hasGetPermission", GetPermissionManifest(permission));

    /// <summary>Requests all at once, without waiting for the player's answer: check again later.</summary>
    public static bool RequestPermissionSequence(IReadOnlyList<ePermission>? permissions) => permissions is { Count: > 0 }
        && DeviceCalls.TryCall("", false, Activity, "requestGetPermission", string.Join(',', permissions.Select(GetPermissionManifest)), RequestCode);

    public static bool RequestPermissionSequence(IReadOnlyList<int>? permissions) =>
        RequestPermissionSequence(permissions?.Select(static permission => (ePermission)permission).ToArray());

    /// <summary>Tells the device whether to stop reminding the player; a desktop ignores it.</summary>
    public static void SetNoRemind(bool isSilent) => DeviceCalls.TryInvoke("", Activity, "setNoRemind", isSilent);

    /// <summary>Opens the device's settings for notifications.</summary>
    public static void RequesNotification() =>
        DeviceCalls.TryInvoke("", "com.common.utils.notification.NotificationSetUtil", "OpenNotificationSetting");

    public static void QuitGame() => DeviceCalls.TryInvoke("", Activity, "quitGame");

    public static void CallLebianCheckVersion()
    {
        LebianResult = 0;
        PT_ThirdNoticer.UnRegisterMessageCallback(UpdateResponse, OnLebianAck);
        PT_ThirdNoticer.RegisterMessageCallback(UpdateResponse, OnLebianAck);
        DeviceCalls.TryInvoke("", Activity, "LebianQueryUpdate");
    }

    private static void OnLebianAck(string text) =>
        LebianResult = int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 1;
}
