namespace Client.MapObjects;

/// <summary>A beam that blinks or is always on, and may rotate. The host switches and turns it.</summary>
public abstract class BlinkingBeam : SyncableMapObject
{
    // The host's commands.
    protected const int HideCommand = 1;
    protected const int ShowCommand = 2;

    private const float Reach = 10_000;

    public ShowMode showMode;

    /// <summary>Seconds.</summary>
    public float ShowModeBlinkTimeShow = 5;
    public float ShowModeBlinkTimeHide = 2;
    public bool ShowModeShowFirst = true;

    /// <summary>The layers that the beam hits.</summary>
    public LayerMask RayLineMaskForDistance;

    /// <summary>Degrees a second.</summary>
    public float SpeedForHostRotation;
    public RotateAlwaysDirection direction = RotateAlwaysDirection.RightToLeft;

    /// <summary>Seconds until it begins to rotate.</summary>
    public float RotationDelayTime = 1;

    private MapRayLine? _line;
    private ParticleSystem? _sparks;
    private Beam? _beam;

    public enum ShowMode
    {
        Blink,

        /// <summary>Always on.</summary>
        None,
    }

    /// <summary>How a beam that points down swings, if its z axis faces the viewer.</summary>
    public enum RotateAlwaysDirection
    {
        LeftToRight = -1,
        RightToLeft = 1,
    }

    /// <summary>Whether the beam is on now or will be within the given seconds.</summary>
    public bool IsOnWithin(float seconds) =>
        ShowLine || showMode == ShowMode.None || timeBlink + seconds > ShowModeBlinkTimeShow + ShowModeBlinkTimeHide;

    /// <summary>Seconds since the cycle began: first the beam is on, then off.</summary>
    protected float timeBlink { get; private set; }

    /// <summary>Whether the beam is on now.</summary>
    protected bool ShowLine { get; private set; } = true;

    /// <summary>Called in each frame if the beam blinks, before it is switched on or off.</summary>
    protected virtual void OnBlinkUpdate() { }

    protected override void OnStart()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;
        _line = GetComponentInChildren<MapRayLine>(true);
        _sparks = Beam.FindSparks(this);
        _beam = new Beam(transform, _line == null ? null : _line.transform, _sparks);
        if (_sparks != null)
        {
            _sparks.Play();
        }
        if (!ShowModeShowFirst && showMode == ShowMode.Blink)
        {
            OnSyncMapCustomCmd(HideCommand);
            timeBlink = ShowModeBlinkTimeShow;
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd is not (HideCommand or ShowCommand) || _line == null || _sparks == null)
        {
            return;
        }
        ShowLine = cmd == ShowCommand;
        _line.gameObject.SetActive(ShowLine);
        _sparks.gameObject.SetActive(ShowLine);
        if (ShowLine)
        {
            timeBlink = 0;
        }
    }

    protected override void OnUpdate()
    {
        if (showMode == ShowMode.Blink)
        {
            timeBlink += Time.deltaTime;
            OnBlinkUpdate();
            if (ShowLine && timeBlink > ShowModeBlinkTimeShow)
            {
                SendMapCustomCmd(HideCommand);
            }
            else if (!ShowLine && timeBlink > ShowModeBlinkTimeShow + ShowModeBlinkTimeHide)
            {
                SendMapCustomCmd(ShowCommand);
            }
        }
        if (IsHost && SpeedForHostRotation != 0 && CurrentTime > RotationDelayTime)
        {
            transform.Rotate(0, 0, (int)direction * SpeedForHostRotation * Time.deltaTime);
        }
    }

    protected override void FixedUpdate()
    {
        // The beam must not kill anybody while the level waits for its start.
        if (IsActive && (ShowLine || showMode == ShowMode.None))
        {
            _beam?.Cast(verticalSign: -1, Reach, RayLineMaskForDistance);
        }
    }
}
