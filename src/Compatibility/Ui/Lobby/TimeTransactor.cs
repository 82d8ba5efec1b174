using Client.Core;

namespace Client.Ui;

/// <summary>Formats the number of seconds for which something remains valid.</summary>
public static class TimeTransactor
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    public static string SceondToDayHour(int time) => time switch
    {
        < 0 => "Unlimited",
        0 => "OutOfDate",
        _ => Language.Translate("时长：{0}天{1}时", time / Day, time % Day / Hour),
    };
}
