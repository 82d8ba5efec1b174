using System.Collections;
using Client.Core;
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Modes;

/// <summary>The workshop, in which plates lead to the map editor and the galleries of published maps. The first plate that is touched counts.</summary>
public sealed class GameMapEditorEntry : SceneSingleton<GameMapEditorEntry>
{
    private const float GlowDuration = 1.5f;
    private const float RiseDuration = 1;

    /// <summary>True once a plate has been chosen.</summary>
    public bool Lock { get; private set; }

    public void Choose(GameMapEditorEntryTicker plate)
    {
        if (!Lock)
        {
            Lock = true;
            UISounds.Play("ui_pop");
            StartCoroutine(Leave(plate));
        }
    }

    protected override void Awake()
    {
        base.Awake();
        // Without the id of the map played last, both galleries go on to their next map.
        MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { MapId = "" };
    }

    private static IEnumerator Leave(GameMapEditorEntryTicker plate)
    {
        plate.Circle.Alive()?.SetActive(true);
        yield return new WaitForSeconds(GlowDuration);
        if (plate.GetComponentInParent<Animator>() is { } rise)
        {
            rise.enabled = true;
        }
        yield return new WaitForSeconds(RiseDuration);
        foreach (var fighter in FindObjectsOfType<PlayerRootScript>())
        {
            fighter.gameObject.SetActive(false);
        }
        SceneMgr.LoadLevel(plate.Scene);
    }
}
