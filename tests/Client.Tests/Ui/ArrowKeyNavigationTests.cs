/*
 * Tests where the arrow keys and Tab lead on the game's panels. FindNavigationErrors searches
 * breadth-first from the control at which keyboard navigation starts, and reports controls that
 * are never reached and steps that lead astray. IsSteep judges the sideways steps and IsSkipped
 * the vertical ones, both by the areas that controls take up on the screen. A panel has to be open
 * and the game has to run for a while before its controls are examined.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Ui;

/// <summary>Tests the arrow key navigation on the game's screens.</summary>
public sealed class ArrowKeyNavigationTests : ScreenTest
{
    [Fact]
    public void ArrowKeysReachEveryControl()
    {
        List<string> errors = [];
        var screens = 0;
        // The log isn't checked: some panels log errors when they are opened alone, without the data that they show.
        foreach (var screen in Directory.EnumerateDirectories(Path.Combine(ContentFiles.FindBasePath(), "UI/Panel")).Select(Path.GetFileName).Order())
        {
            // With pcall, a panel that fails to open alone doesn't end the loop.
            Run($"pcall(Panels.open, '{screen}', Layer.Menu)");
            Game.Run(1);
            // Panels that don't become the navigation root themselves are passed over.
            if (EventSystem.current!.navigationRoot is { } root && root.name == screen)
            {
                screens++;
                errors.AddRange(FindNavigationErrors(root).Select(error => $"{screen}: {error}"));
            }
            Screens.DestroyPanel(screen!);
            Game.Run(0.3f);
        }
        Assert.Empty(errors);
        // Guards against passing with hardly any panel examined.
        Assert.InRange(screens, 10, 100);
    }

    /// <summary>From a level on the left, the down key would otherwise lead to "Back".</summary>
    [Fact]
    public void DownKeyOnLevelSelectsGoButton()
    {
        Run("Panels.open('UIPanelModes', Layer.Menu)");
        Game.Run(1);
        var levels = Screens.activePanelLst[0].transform.Find("Levels")!.GetComponentsInChildren<Toggle>();
        Assert.All(levels, static level => Assert.Equal("Go", level.FindSelectableOnDown()?.name));
    }

    [Fact]
    public void TabEntersEachListOnce()
    {
        Run("Panels.open('UIPanelSettings2', Layer.Menu)");
        Game.Run(1);
        var lists = new List<ScrollRect?>();
        // The limit of 30 ends the loop if Tab goes round in a circle. Controls outside a list add
        // null.
        for (GameObject? at = null; lists.Count < 30 && (at = EventSystem.current!.keyboardFocus.FindNext(at)) is not null;)
        {
            lists.Add(at.GetComponentInParent<ScrollRect>());
        }
        // Counts the entries into a list: null, A, A, null, B gives 2, and a return to A would
        // make it 3.
        Assert.Equal(2, lists.Where((list, i) => list is not null && (i == 0 || list != lists[i - 1])).Count());
    }

    private static IEnumerable<string> FindNavigationErrors(Transform root)
    {
        var all = root.GetComponentsInChildren<Selectable>()
            .Where(static control => control is not Scrollbar && control.navigation.mode != Navigation.Mode.None && control.IsInteractable()).ToArray();
        var reached = new HashSet<Selectable> { EventSystem.current!.keyboardFocus.FindNavigationStart()!.GetComponent<Selectable>()! };
        var queue = new Queue<Selectable>(reached);
        while (queue.TryDequeue(out var from))
        {
            (Selectable? To, bool IsSideways)[] steps =
                [(from.FindSelectableOnLeft(), true), (from.FindSelectableOnRight(), true), (from.FindSelectableOnUp(), false), (from.FindSelectableOnDown(), false)];
            foreach (var (to, isSideways) in steps.Where(static step => step.To is not null))
            {
                // Sideways steps are judged by their two ends alone, vertical ones against all
                // controls that might lie between.
                if (isSideways ? IsSteep(from, to!) : all.Any(other => IsSkipped(from, other, to!)))
                {
                    yield return $"from {from.name} to {to!.name}";
                }
                if (reached.Add(to!))
                {
                    queue.Enqueue(to!);
                }
            }
        }
        foreach (var unreachable in all.Except(reached))
        {
            yield return $"never to {unreachable.name}";
        }
    }

    /// <summary>Whether a control is above or below another rather than beside it.</summary>
    private static bool IsSteep(Selectable from, Selectable to)
    {
        var (a, b) = (Area(from), Area(to));
        // With a vertical gap of 30, a horizontal gap of 10 is steep (30 > 20) but one of 20 isn't
        // (30 < 40). Controls that overlap in height have no vertical gap and are never steep.
        return Gap(a.yMin, a.yMax, b.yMin, b.yMax) is > 0 and var verticalGap && verticalGap > 2 * Gap(a.xMin, a.xMax, b.xMin, b.xMax);
    }

    /// <summary>Whether another control of the same list lies between the two.</summary>
    private static bool IsSkipped(Selectable from, Selectable other, Selectable to)
    {
        // The y axis points up, so the first pair of comparisons is for steps down and the second
        // for steps up. The target may be outside the list.
        var (a, b, c) = (Area(from), Area(other), Area(to));
        return other.GetComponentInParent<ScrollRect>() is { } list && from.transform.IsChildOf(list.transform)
            && (a.yMin > b.yMax && b.yMin > c.yMax || a.yMax < b.yMin && b.yMax < c.yMin);
    }

    /// <summary>
    /// Zero if the ranges overlap or touch: 0 to 10 and 14 to 20 give 4.
    /// </summary>
    private static float Gap(float min, float max, float otherMin, float otherMax) => Math.Max(0, Math.Max(otherMin - max, min - otherMax));

    private static Rect Area(Selectable control)
    {
        var rect = (RectTransform)control.transform;
        // World coordinates make controls with different parents comparable.
        Vector2 min = rect.TransformPoint(rect.rect.min), max = rect.TransformPoint(rect.rect.max);
        return Rect.MinMaxRect(min.x, min.y, max.x, max.y);
    }
}
