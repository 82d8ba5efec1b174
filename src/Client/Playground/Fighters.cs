using Client.Data;
using Client.Player;

namespace Client.Playground;

/// <summary>Puts fighters into playground scenes.</summary>
internal static class Fighters
{
    private const string Character = "Misc/Game/Character/Character.template";

    /// <summary>Seats count from 0. Each fighter has a physics layer of its own, so that shots can tell them apart.</summary>
    public static PlayerRootScript Add(Vector3 place, int seat = 0)
    {
        if (SystemRunner.ins == null)
        {
            new GameObject("Systems").AddComponent<SystemRunner>();
        }
        var made = Template.Load(Character).Instantiate();
        made.transform.position = place;
        var layer = CharacterLayers.First + seat;
        foreach (var part in made.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = layer;
        }
        var fighter = made.GetComponent<PlayerRootScript>()!;
        fighter.syncPlayer.id = seat + 1;
        fighter.info.luuid = -1 - seat;
        // The seat says his colour here.
        Object.DestroyImmediate(fighter.GetComponent<PlayerColor>());
        PlayerRootScript.SetColor(fighter, Stage.Seats[seat], layer, 1 + seat % 7);
        return fighter;
    }

    /// <summary>Gives him to the player here.</summary>
    public static PlayerRootScript Play(PlayerRootScript fighter)
    {
        fighter.info.luuid = StaticData.luuid;
        fighter.SetHasControl();
        fighter.gameObject.AddComponent<LocalControls>();
        return fighter;
    }
}
