/*
 * Scales the object by a fraction of its initial size that falls linearly from 1.
 */
namespace Client.MapObjects;

/// <summary>Shrinks to nothing, then destroys itself.</summary>
public sealed class ShrinkWithTime : ScriptBehaviour
{
    /// <summary>Seconds.</summary>
    public float time = 1;

    private float _remainingSize = 1;
    private Vector3 _scale;

    protected override void Start() => _scale = transform.localScale;

    protected override void Update()
    {
        // With a time of 2, a 0.5-second frame takes off 0.25; zero or less removes it at the
        // first update.
        _remainingSize -= time > 0 ? Time.deltaTime / time : 1;
        if (_remainingSize <= 0)
        {
            Destroy(gameObject);
        }
        else
        {
            transform.localScale = _scale * _remainingSize;
        }
    }
}
