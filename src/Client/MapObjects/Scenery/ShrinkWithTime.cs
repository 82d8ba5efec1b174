namespace Client.MapObjects;

/// <summary>Shrinks to nothing and is gone.</summary>
public sealed class ShrinkWithTime : ScriptBehaviour
{
    /// <summary>Seconds.</summary>
    public float time = 1;

    private float dt = 1;
    private Vector3 scale;

    protected override void Start() => scale = transform.localScale;

    protected override void Update()
    {
        dt -= time > 0 ? Time.deltaTime / time : 1;
        if (dt <= 0)
        {
            Destroy(gameObject);
        }
        else
        {
            transform.localScale = scale * dt;
        }
    }
}
