using System.Runtime.CompilerServices;

namespace Client.Tests.Ui;

/// <summary>Scripts and the game's C# code hold references to each other's objects, and neither garbage collector can detect such cycles.</summary>
public sealed class PanelLeakTests : ScreenTest
{
    [Fact]
    public void ClosedScreensAreCollected()
    {
        var screens = Directory.EnumerateDirectories(Path.Combine(ContentFiles.FindBasePath(), "UI/Panel")).Select(Path.GetFileName).Order().ToArray();
        var first = screens.Select(OpenAndClose).ToArray();
        // Opens them again, since the last one opened may still be referenced.
        Array.ForEach(screens, screen => OpenAndClose(screen));
        for (var i = 0; i < 5; i++)
        {
            Run("collectgarbage()");
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Game.RunFrames();
        }
        Assert.Equal([], screens.Where((_, i) => first[i].IsAlive));
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference OpenAndClose(string? screen)
    {
        Run($"pcall(Panels.open, '{screen}', Layer.Menu)");
        Game.Run(0.5f);
        var panel = Screens.activePanelLst.Find(open => open.name == screen);
        Screens.DestroyPanel(screen!);
        Game.Run(0.3f);
        return new(panel?.gameObject);
    }
}
