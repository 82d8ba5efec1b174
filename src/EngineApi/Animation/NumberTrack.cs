namespace EngineApi;

/// <summary>Animates the numbers of a member by curves.</summary>
internal sealed class NumberTrack : AnimationTrack
{
    private readonly AnimatedMember _member;
    private readonly AnimationCurve?[] _curves;
    private readonly bool _areAngles;
    private Vector4 _start;

    /// <param name="componentName">The component of a vector or color that is animated, such as "x"; empty for all.</param>
    public NumberTrack(object owner, AnimatedMember member, AnimationKeys keys, string componentName, bool areAngles)
        : base(owner)
    {
        (_member, _areAngles) = (member, areAngles);
        _curves = keys.GetCurves(member.Type, componentName);
    }

    public override void Begin() => _start = _member.Get(owner);

    public override void Apply(float time, float weight)
    {
        // A rotation may be read back as other, equivalent angles, so those from the start are used.
        var value = _areAngles ? _start : _member.Get(owner);
        for (var i = 0; i < 4; i++)
        {
            if (_curves[i] is not { } curve)
            {
                continue;
            }
            var target = curve.Evaluate(time);
            value[i] = weight >= 1 ? target
                : _areAngles ? _start[i] + Mathf.DeltaAngle(_start[i], target) * weight
                : Mathf.LerpUnclamped(_start[i], target, weight);
        }
        _member.Set(owner, value);
    }
}
