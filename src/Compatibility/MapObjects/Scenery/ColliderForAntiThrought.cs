using Client.Core;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>A barrier that vanishes after three seconds.</summary>
public sealed class ColliderForAntiThrought : ScriptBehaviour
{
    protected override void Start() => this.FetchComponent<DestroyAfterTime>().time = 3;
}
