namespace Client.Player;

/// <summary>Fades out all meshes of an object, and then destroys it.</summary>
public sealed class FadeAway : ScriptBehaviour
{
    private const float StartAlpha = 0.35f;

    private LitRenderer[] _parts = [];
    private float _age;

    public float seconds = 0.5f;

    protected override void Start()
    {
        _parts = GetComponentsInChildren<LitRenderer>();
        Show();
    }

    protected override void Update()
    {
        _age += Time.deltaTime;
        if (_age >= seconds)
        {
            Destroy(gameObject);
            return;
        }
        Show();
    }

    private void Show()
    {
        foreach (var part in _parts)
        {
            part.outlineWidth = 0;
            part.castShadows = false;
            part.color = part.color with { a = StartAlpha * (1 - _age / seconds) };
            if (part is HoseRenderer limb)
            {
                // Gloves and shoes have a color of their own.
                limb.tipColor = limb.tipColor with { a = limb.color.a };
            }
        }
    }
}
