/*
 * Loads a battle effect as a title, gives it a sound and a limited life, and hangs it on the front
 * camera.
 */
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Presentation;

namespace Client.Modes;

/// <summary>How the player here has done, on the place for banners.</summary>
internal static class RaceTitle
{
    private const float Seconds = 5;
    private const float Depth = -15;

    public static void Show(string effect, string sound)
    {
        var made = EffectsLoader.ins?.LoadBattle(effect);
        if (made == null)
        {
            return;
        }
        AudioMgr.PlayInGameSound(made, sound);
        made.FetchComponent<DestroyAfterTime>().time = Seconds;
        made.FetchComponent<DestroyWhenSceneChanged>();
        // The banner gets the means to remove this title before its time is up.
        GameMgr.ins?.Banner.Take(() => Object.Destroy(made));
        if (FrontCamera.Present is { } camera)
        {
            // World x is fixed; only y and z come from the camera. Parenting afterwards keeps this
            // world position.
            made.transform.position = new Vector3(Depth, camera.transform.position.y, camera.transform.position.z);
            made.transform.SetParent(camera.transform);
        }
    }
}
