/*
 * Numbers rise with severity, since DebugHelper drops items below its SaveLogLevel.
 */
namespace Client.Core;

public enum LogLevel
{
    LOG = 0,
    WARNING = 1,
    ERROR = 2,
}
