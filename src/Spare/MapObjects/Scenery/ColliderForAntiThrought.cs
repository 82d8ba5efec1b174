using Client.Core;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>Keeps the way shut for the first three seconds.</summary>
public sealed class ColliderForAntiThrought : ScriptBehaviour
{
    protected override void Start() => this.FetchComponent<DestroyAfterTime>().time = 3;
}
