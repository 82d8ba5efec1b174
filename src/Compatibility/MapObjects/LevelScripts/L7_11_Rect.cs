/*
 * Pushes its body in a repeating cycle of three phases of five seconds each: no push, down, up. A
 * coroutine opens the gate _canMove after the first rest, and only then does FixedUpdate advance
 * the clock _time that selects the phase.
 */
using System.Collections;

namespace Client.MapObjects;

/// <summary>A platform that rests, is pushed down, and is pushed up again.</summary>
public sealed class L7_11_Rect : SyncableMapObject
{
    private const float PhaseSeconds = 5;
    private const float Strength = 1000;

    /// <summary>Real seconds that it rests before its first cycle.</summary>
    public float startTime = 5;
    public float forceMulitiplier = 1;

    private bool _canMove;
    private float _time;

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;

    protected override void OnStart() => StartCoroutine(Begin());

    protected override void FixedUpdate()
    {
        if (!_canMove || !IsActive)
        {
            return;
        }
        _time += Time.fixedDeltaTime;
        if (_time > PhaseSeconds && GetComponent<Rigidbody>() is { } body)
        {
            var direction = _time > 2 * PhaseSeconds ? Vector3.up : Vector3.down;
            // With a multiplier of 1 this is 1000 / 60, about 16.7 units per second squared,
            // whatever the mass of the body.
            body.AddForce(direction * (Strength * forceMulitiplier / 60), ForceMode.Acceleration);
        }
        if (_time > 3 * PhaseSeconds)
        {
            _time = 0;
        }
    }

    private IEnumerator Begin()
    {
        // This wait ignores the time scale, whereas the phases count physics time and so stretch
        // in slow motion.
        yield return new WaitForSecondsRealtime(startTime);
        _canMove = true;
    }
}
