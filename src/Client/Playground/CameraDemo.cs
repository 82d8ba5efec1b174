/*
 * Starts level 9 through the lobby scene and switches its camera with the keys 1 to 3. Build
 * stores the level in MatchSetup.Next before it builds the lobby, then adds this component. Update
 * does nothing until the battle cameras exist, the match has started and the map has expansion
 * edges.
 */
using Client.Cameras;
using Client.Data;
using Client.Maps;
using Client.Match;

namespace Client.Playground;

/// <summary>Tries the cameras of wide levels, races and spectators in one level.</summary>
internal sealed class CameraDemo : ScriptBehaviour
{
    private const int WideLevel = 9;

    [PlaygroundScene("cameras", "A wide level: 1 is its own camera, 2 that of races, 3 lets you drag the view.")]
    private static void Build()
    {
        MatchSetup.Next = MatchSetup.Next with { Level = WideLevel };
        Template.Load("scenes/GameLobby.scene").Build();
        new GameObject("Trial").AddComponent<CameraDemo>();
    }

    protected override void Update()
    {
        if (BattleCameras.ins is not { } cameras || GameMgr.ins is not { GameHasStartForMap: true } match
            || match.topSceneLevelInfo?.CurrentSerializeMap is not { map_expansion: { } edges } map)
        {
            return;
        }
        // A map without parkour edges borrows those of its expansion before a key can turn on a
        // parkour camera; edges it already has stay.
        map.map_parkour ??= new Serializable.MapParkour
        {
            edgebox_left = edges.edgebox_left,
            edgebox_right = edges.edgebox_right,
            edgebox_down = edges.edgebox_down,
            edgebox_up = edges.edgebox_up,
        };
        if (Input.GetKeyDown(KeyCode.Alpha1))
        {
            cameras.EnableWildMileeFollowCamera();
        }
        else if (Input.GetKeyDown(KeyCode.Alpha2))
        {
            cameras.EnableParkourCameraFollowCharacter();
        }
        else if (Input.GetKeyDown(KeyCode.Alpha3))
        {
            cameras.EnableParkourCameraSlider();
        }
    }
}
