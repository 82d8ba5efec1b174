/*
 * Update raises the text a little each frame and derives its size and opacity from its age.
 */
namespace Client.Presentation;

/// <summary>A text that pops up, floats upwards and fades.</summary>
public sealed class RisingText : ScriptBehaviour
{
    private TextMesh _text = null!;
    private float _age;

    public float speed = 0.8f;
    public float seconds = 1.6f;

    protected override void Start() => _text = GetComponent<TextMesh>()!;

    protected override void Update()
    {
        _age += Time.deltaTime;
        transform.position += Vector3.up * (speed * Time.deltaTime);
        transform.localScale = Vector3.one * MathF.Min(1, _age / 0.12f);
        // With 1.6 seconds, alpha stays 1 until 1.1, is 0.5 at 1.35 and reaches 0 at 1.6.
        _text.color = _text.color with { a = Math.Clamp((seconds - _age) * 2, 0, 1) };
    }
}
