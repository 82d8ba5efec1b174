namespace Client.Player;

/// <summary>
/// Animates eyes and mouth. The face turns towards the camera, which would see an ear otherwise. The eyes look up or down as the fighter aims or
/// moves, blink, are squeezed shut after a hit and become crosses in death.
/// </summary>
public sealed class Face : ScriptBehaviour
{
    private readonly RandomStream _random = new(1);
    private PlayerRootScript? _owner;
    private float _nextBlink = 1;
    private Vector2 _gaze;

    /// <summary>How far the face turns if the head is seen from the side, in degrees; 0 for a face that stays in place, as on the pumpkin.</summary>
    public float turnToViewer = 58;

    public Eye left = new();
    public Eye right = new();
    public Transform? mouth;

    public Transform? smile;

    public Vector3 openMouth = new(0.14f, 0.17f, 0.05f);

    protected override void Start()
    {
        _owner = GetComponentInParent<PlayerRootScript>();
        _random.InitState(GetInstanceID());
        if (mouth != null)
        {
            mouth.localScale = Vector3.zero;
        }
    }

    protected override void LateUpdate()
    {
        TurnToViewer();
        var mood = _owner == null ? Mood.Calm : GetMood(_owner);
        UpdateGaze(mood);
        var openness = mood == Mood.Calm ? Blink() : mood == Mood.Excited ? 1.12f : 1;
        left.Show(mood, openness, _gaze, -1);
        right.Show(mood, openness, _gaze, 1);
        if (mouth != null && smile != null)
        {
            var open = mood is Mood.Excited or Mood.Hurt ? openMouth : Vector3.zero;
            mouth.localScale = Vector3.Lerp(mouth.localScale, open, Time.deltaTime * 18);
            smile.gameObject.SetActive(mouth.localScale.y < 0.04f);
        }
    }

    private static Mood GetMood(PlayerRootScript owner)
    {
        if (owner.IsOut)
        {
            return Mood.Dead;
        }
        if (owner.IsCelebrating)
        {
            return Mood.Excited;
        }
        if (owner.AwaitsLevel)
        {
            return Mood.Calm;
        }
        if (owner.physics.posture.isLimp)
        {
            return Mood.Hurt;
        }
        return owner.info.isOnGround || owner.hipRig.velocity.y > -6 ? Mood.Calm : Mood.Excited;
    }

    private void TurnToViewer()
    {
        // The head's drawn rotation, which is smooth: the actual one only changes in physics steps, which would make the face tremble.
        var viewer = Quaternion.Inverse(transform.parent!.drawnRotation) * Vector3.left;
        if (turnToViewer == 0 || viewer.x * viewer.x + viewer.z * viewer.z < 0.0001f)
        {
            return;
        }
        var angle = MathF.Atan2(viewer.x, viewer.z);
        var turn = turnToViewer * MathF.Sin(angle);
        if (viewer.z < 0)
        {
            // A head that is turned away would show no face. So it looks the same from behind as from the front.
            turn += (2 * angle - MathF.CopySign(MathF.PI, angle)) * Mathf.Rad2Deg;
        }
        transform.localRotation = Quaternion.AngleAxis(turn, Vector3.up);
    }

    private void UpdateGaze(Mood mood)
    {
        var gaze = Vector2.zero;
        if (_owner != null && mood != Mood.Dead)
        {
            var velocity = _owner.hipRig.velocity;
            gaze = new Vector2(0, Math.Clamp(velocity.y / 10, -1, 1));
            if (_owner.aimTargetTransform.Alive() is { } aim)
            {
                gaze.y += aim.forward.y;
            }
        }
        _gaze = Vector2.Lerp(_gaze, gaze, Time.deltaTime * 10);
    }

    private float Blink()
    {
        _nextBlink -= Time.deltaTime;
        if (_nextBlink < -0.12f)
        {
            _nextBlink = _random.Range(1.5f, 4.5f);
        }
        return _nextBlink < 0 ? 0.12f : 1;
    }
}
