namespace Client.Ui;

/// <summary>Plays a state of its object's animator when the object is created, or each time that it appears.</summary>
public class UIOpenAni : ScriptBehaviour
{
    private Animator? _ani;

    public string animationName { get; set; } = "";

    public bool showAniOnEnable { get; set; }

    protected override void Awake()
    {
        _ani = GetComponent<Animator>();
        if (!showAniOnEnable)
        {
            Play();
        }
    }

    protected override void OnEnable()
    {
        if (showAniOnEnable)
        {
            Play();
        }
    }

    private void Play()
    {
        if (_ani != null && animationName.Length > 0)
        {
            _ani.Play(animationName);
        }
    }
}

/// <summary>A <see cref="UIOpenAni"/> under the name that pop-ups use.</summary>
public sealed class UIPopupAniSelector : UIOpenAni;
