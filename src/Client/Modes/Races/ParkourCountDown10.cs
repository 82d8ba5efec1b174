/*
 * Show loads the effect, places it before the overlay camera and attaches this component, whose
 * Update then sets each number and finally destroys the object. It only displays: ClosingTime
 * keeps its own count of the same shared time and decides when the round ends.
 */
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Presentation;

namespace Client.Modes;

/// <summary>Counts down the last ten seconds of a round, below the clock.</summary>
public sealed class ParkourCountDown10 : ScriptBehaviour
{
    private const int Seconds = 10;
    private const float DepthOffset = 5;
    private const float HeightOffset = 4.9f;

    private TextMesh? _text;
    private Animator? _animator;
    private float _secondsLeft = Seconds;
    /// <summary>
    /// Starts at 0, which differs from the first number, so that 10 is set in the first frame.
    /// </summary>
    private int _shown;

    /// <summary>Null if the effect can't be loaded.</summary>
    public static ParkourCountDown10? Show()
    {
        var created = EffectsLoader.ins?.LoadBattle("count down_10");
        if (created == null)
        {
            return null;
        }
        if (OverlayCamera.Current is { } camera)
        {
            var position = camera.transform.position;
            created.transform.SetParent(camera.transform);
            // Height and sideways position come from the camera, but depth is relative to where
            // the effect was loaded.
            created.transform.position = new Vector3(created.transform.position.x - DepthOffset, position.y + HeightOffset, position.z);
        }
        return created.FetchComponent<ParkourCountDown10>();
    }

    public void SetText(string text)
    {
        if (_text != null && _animator != null)
        {
            AudioMgr.PlayInGameSound(gameObject, "count_down_01.wav");
            _animator.Play("count down", 0, 0);
            _text.text = text;
        }
    }

    protected override void Awake()
    {
        (_text, _animator) = (GetComponentInChildren<TextMesh>(true), GetComponent<Animator>());
        this.FetchComponent<DestroyWhenSceneChanged>();
    }

    /// <summary>
    /// Rounds up: 9.2 seconds left show 10, and 0.4 show 1. Comparing with _shown makes sound and
    /// animation start once per number, not in each frame.
    /// </summary>
    protected override void Update()
    {
        if (_secondsLeft <= 0)
        {
            Destroy(gameObject);
        }
        else if ((int)MathF.Ceiling(_secondsLeft) is var number && number != _shown)
        {
            _shown = number;
            SetText(number.ToString(System.Globalization.CultureInfo.InvariantCulture));
        }
        _secondsLeft -= SharedTime.DeltaTime;
    }
}
