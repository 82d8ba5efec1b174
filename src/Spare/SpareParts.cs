using Client.Core;
using Client.Core.Older;
using Timer = Client.Core.Older.Timer;

namespace Client;

/// <summary>
/// The types that no part of the game uses: they are there for scripts, maps and plug-ins of others, and lie in the folders and namespaces
/// where the game would have them.
/// </summary>
public static class SpareParts
{
    /// <summary>Lets the game find them by their names. It doesn't know them otherwise, so a program says this once, before all else.</summary>
    public static void Add()
    {
        Libraries.Add(typeof(SpareParts).Assembly);
        ClassRegistry.Add<Timer>();
        ClassRegistry.Add<TimerMS>();
        ClassRegistry.Add<EventDispatcher>();
    }
}
