namespace Client.MapObjects;

/// <summary>Grows out of nothing.</summary>
public sealed class ScaleGameObject : ScriptBehaviour
{
    /// <summary>The fraction of the full size that it gains in a second.</summary>
    public float speed = 0.01f;

    private float _scale;

    protected override void FixedUpdate()
    {
        _scale += Time.fixedDeltaTime * speed;
        transform.localScale = Vector3.one * _scale;
    }
}
