namespace Client.MapObjects;

/// <summary>Grows from nothing, and never stops.</summary>
public sealed class ScaleGameObject : ScriptBehaviour
{
    /// <summary>The scale that it gains in a second.</summary>
    public float speed = 0.01f;

    private float _scale;

    protected override void FixedUpdate()
    {
        _scale += Time.fixedDeltaTime * speed;
        transform.localScale = Vector3.one * _scale;
    }
}
