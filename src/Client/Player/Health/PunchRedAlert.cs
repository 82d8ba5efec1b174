/*
 * Listens to the fighter's Hurt event and lays a red sprite, clear in the middle, in front of the
 * main camera. Each hit restarts the fade, which LateUpdate then runs down. The overlay is created
 * at the first hit that needs it and reused afterwards.
 */
using Client.Data;

namespace Client.Player;

/// <summary>Reddens the edges of the screen when the local player is hurt, more strongly the fewer hit points are left; not on weak devices.</summary>
public sealed class PunchRedAlert : ScriptBehaviour
{
    private const int TextureSize = 64;
    private const float FadeSeconds = 0.45f;
    private const float MinOpacity = 0.3f;
    private const float MaxOpacity = 0.9f;

    private static readonly Color s_red = new Color32(255, 59, 78, 255);

    private PlayerRootScript _fighter = null!;
    private SpriteRenderer? _overlay;
    private Camera? _camera;
    private float _remainingSeconds;
    private float _strength;

    protected override void Start()
    {
        _fighter = GetComponentInParent<PlayerRootScript>()!;
        _fighter.health.Hurt += Show;
    }

    protected override void LateUpdate()
    {
        if (_overlay == null || _remainingSeconds <= 0)
        {
            return;
        }
        // Unscaled time keeps the fade at its normal length during the slow motion that the local
        // player's death starts.
        _remainingSeconds -= Time.unscaledDeltaTime;
        _overlay.enabled = _remainingSeconds > 0;
        _overlay.color = s_red with { a = _strength * Math.Max(0, _remainingSeconds) / FadeSeconds };
        // The camera zooms out when the same hit throws the fighter far away.
        var height = 2.05f * _camera!.orthographicSize;
        // The sprite is one unit wide and high, and orthographicSize is half the view's height: at
        // size 10 the view is 20 high and the overlay 20.5, which leaves a small margin.
        _overlay.transform.localScale = new Vector3(height * _camera.aspect, height, 1);
    }

    protected override void OnDestroy()
    {
        if (_overlay != null)
        {
            // The overlay hangs on the camera, not on this object, and its texture was made in
            // code, so neither would go away with the fighter.
            Destroy(_overlay.sprite!.texture);
            Destroy(_overlay.gameObject);
        }
    }

    private void Show(int lostHitPoints)
    {
        if (lostHitPoints <= 0 || !_fighter.IsLocalPlayer || DevConfig.MemoryOrCpuUseageTypeIsTie || Camera.main is not { orthographic: true } camera)
        {
            return;
        }
        // The comparison also catches an overlay that was destroyed together with an earlier
        // camera.
        _overlay = _overlay == null ? CreateOverlay() : _overlay;
        _overlay.transform.SetParent(camera.transform, false);
        _overlay.transform.localPosition = Vector3.forward;
        (_camera, _remainingSeconds) = (camera, FadeSeconds);
        // The hit points are already reduced when Hurt is raised: 25 of 100 left give 0.9 - 0.6 *
        // 0.25 = 0.75.
        _strength = Mathf.Lerp(MaxOpacity, MinOpacity, _fighter.health.hp / _fighter.health.fullHp);
    }

    private static SpriteRenderer CreateOverlay()
    {
        var texture = new Texture2D(TextureSize, TextureSize);
        for (var y = 0; y < TextureSize; y++)
        {
            for (var x = 0; x < TextureSize; x++)
            {
                var offset = new Vector2(x + 0.5f, y + 0.5f) * (2f / TextureSize) - Vector2.one;
                // Opacity is 0 up to 0.65 from the center, about 0.45 at the middle of a side and
                // nearly 1 in the corners.
                texture.SetPixel(x, y, new Color(1, 1, 1, Mathf.Clamp01((offset.magnitude - 0.65f) / 0.75f)));
            }
        }
        texture.Apply();
        var overlay = new GameObject("Hurt").AddComponent<SpriteRenderer>();
        overlay.sprite = Sprite.Create(texture, new Rect(0, 0, TextureSize, TextureSize), new Vector2(0.5f, 0.5f), TextureSize);
        overlay.sortingOrder = 1000;
        return overlay;
    }
}
