using Client.Core;
using Client.Player;

namespace Client.Cameras;

/// <summary>
/// Beside <see cref="BattleCameras"/>: comes nearer to a winner for a moment. The cameras stay where they are and only show a part of their
/// picture, larger, so that whatever moves them needn't know.
/// </summary>
public sealed class CloseUp : SceneSingleton<CloseUp>
{
    private const float Magnification = 1.75f;

    /// <summary>Real seconds from the whole picture to the part.</summary>
    private const float GlideTime = 0.35f;

    /// <summary>Where the winner stands in the picture, so that there is room above the head.</summary>
    private static readonly Vector2 s_place = new(0.5f, 0.32f);

    private static readonly Rect s_whole = new(0, 0, 1, 1);

    private Transform? _who;
    private float _until;
    private float _nearness;
    private Vector2 _middle;

    /// <summary>The winner is so high up in the picture that there is more room below.</summary>
    public bool IsHigh => IsWanted && Enlarge(_middle, Magnification) is var part && part.y + part.height * _middle.y > 0.5f;

    private bool IsWanted => _who != null && Time.unscaledTime < _until;

    public void Show(PlayerRootScript fighter, float seconds) => (_who, _until) = (fighter.hip.transform, Time.unscaledTime + seconds);

    /// <summary>Whether a head belongs to the one who is shown: nothing shall lie over the crown.</summary>
    public bool Holds(Transform head) => IsWanted && head.root == _who!.root;

    /// <summary>The part of the picture that fills the screen, as the rectangle that the whole one takes then.</summary>
    internal static Rect Enlarge(Vector2 middle, float magnification) => new(
        Math.Clamp(s_place.x - middle.x * magnification, 1 - magnification, 0),
        Math.Clamp(s_place.y - middle.y * magnification, 1 - magnification, 0),
        magnification, magnification);

    protected override void LateUpdate()
    {
        if (_nearness == 0 && !IsWanted || Camera.main is not { } main)
        {
            return;
        }
        _nearness = Mathf.MoveTowards(_nearness, IsWanted ? 1 : 0, Time.unscaledDeltaTime / GlideTime);
        if (IsWanted)
        {
            _middle = main.WorldToViewportPoint(_who!.position);
        }
        var part = _nearness == 0 ? s_whole : Enlarge(_middle, Mathf.Lerp(1, Magnification, Easing.Evaluate(Ease.InOutQuad, _nearness)));
        foreach (var camera in GetComponentsInChildren<Camera>())
        {
            camera.rect = part;
        }
    }
}
