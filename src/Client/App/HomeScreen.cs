using Client.Core;
using Client.Data;
using Client.Player;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.App;

/// <summary>
/// Where the player is at home: the start screen or that of the hub. The screen itself tells when it is opened, and by which key one goes on from
/// it; here one learns whether a player could press that now.
/// </summary>
internal sealed class HomeScreen : SceneSingleton<HomeScreen>
{
    /// <summary>Seconds until the screen has to be there. Half of them belong to the film.</summary>
    private const float Patience = 6;

    /// <summary>A slow frame is no long wait.</summary>
    private const float LongestFrame = 0.1f;

    private readonly List<RaycastResult> _hits = [];
    private Scene? _place;
    private Button? _key;
    private float _waited;
    private bool _hasOpened;

    /// <summary>The player has pressed the key, and nothing has come of it yet.</summary>
    public event Action? Leaves;

    /// <summary>The player can go on, and nothing lies over the screen.</summary>
    public bool IsOpen => IsThere && IsOnTop(_key!);

    /// <summary>It should have come by now.</summary>
    public bool IsMissing => _waited > Patience;

    /// <summary>Something may lie over it still, like a curtain or a question.</summary>
    private bool IsThere => _key != null && _key.isActiveAndEnabled && _key.IsInteractable() && (!HomeScenes.IsHub || PlayerRootScript.self != null);

    public void Open(Button key)
    {
        Arrive();
        _key = key;
        // Before what the key does: that may be what fails.
        key.onClick?.AddListener(() =>
        {
            _hasOpened = true;
            Leaves?.Invoke();
        });
    }

    protected override void Update()
    {
        Arrive();
        if (!_hasOpened && (HomeScenes.IsStart || HomeScenes.IsHub))
        {
            _hasOpened = IsOpen;
            _waited = IsThere ? 0 : _waited + Math.Min(Time.unscaledDeltaTime, LongestFrame);
        }
    }

    private void Arrive()
    {
        if (!ReferenceEquals(_place, SceneManager.activeScene))
        {
            (_place, _key, _waited, _hasOpened) = (SceneManager.activeScene, null, 0, false);
        }
    }

    /// <summary>A click would reach it, and no pop-up has the keyboard.</summary>
    private bool IsOnTop(Button key)
    {
        if (EventSystem.current is not { } events || events.navigationRoot.Alive() is { } root && !key.transform.IsChildOf(root))
        {
            return false;
        }
        var rect = (RectTransform)key.transform;
        var camera = key.GetComponentInParent<GraphicRaycaster>()?.eventCamera;
        events.RaycastAll(new PointerEventData(events) { position = RectTransformUtility.WorldToScreenPoint(camera, rect.TransformPoint(rect.rect.center)) }, _hits);
        return _hits.Count > 0 && _hits[0].gameObject!.transform.IsChildOf(key.transform);
    }
}
