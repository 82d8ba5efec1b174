using Client.Core;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>A lump of snow on a wall: it bursts when the wall breaks near it.</summary>
public sealed class PhysicalBrokenSnownPiece : ScriptBehaviour
{
    public ParticleSystem? part;

    public void Broken()
    {
        if (part != null)
        {
            part.transform.SetParent(null);
            part.Play();
            part.FetchComponent<DestroyAfterTime>().time = 3;
        }
        Destroy(gameObject);
    }
}
