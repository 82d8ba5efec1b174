/*
 * Tests particle systems frame by frame without a window. One system is parsed from template text
 * and run twice to compare the outcomes, the others are built in code with an emission rate of 0,
 * so that Emit alone decides how many particles there are. Each run has a host of its own, which
 * must exist before the objects are made.
 */
namespace EngineApi.Tests.Graphics;

public sealed class ParticleTests
{
    /// <summary>
    /// At most 0.5 s at 20 per second, about 10 particles, join the 30 of the burst. The last ones
    /// expire 0.6 s after they appear, so the system is done after about 1.1 s.
    /// </summary>
    private const string Fountain = """
        object Fountain
          position: 0 3 0
          + ParticleSystem
            loop: false
            duration: 0.5
            emissionRate: 20
            startLifetime: 0.2 0.6
            startSpeed: 2 5
            startColor: #FF5D73
            colorOverLifetime: 0 white, 1 #FFFFFF00
            sizeOverLifetime: 0 1, 1 0
            gravity: 9
            destroyWhenDone: true
            bursts:
              - burst
                count: 30
        """;

    private static (int Count, Bounds Bounds) RunFor(int frames)
    {
        using var host = new HeadlessHost();
        var system = Template.Parse("fountain", Fountain).Build()[0].GetComponent<ParticleSystem>()!;
        host.RunFrames(frames);
        // The system equals null once destroyWhenDone has destroyed it. The count of -1 tells this
        // from a living system without particles.
        return system == null ? (-1, default) : (system.particleCount, system.bounds);
    }

    [Fact]
    public void ParticlesAreDeterministicAndExpire()
    {
        var first = RunFor(10);
        Assert.InRange(first.Count, 25, 34);
        Assert.True(first.Bounds.size.magnitude > 0.5f);
        // The tuples hold count and bounds, so random speeds and lifetimes must repeat exactly in
        // a new host.
        Assert.Equal(first, RunFor(10));
        Assert.Equal(-1, RunFor(90).Count);
    }

    [Fact]
    public void StoppedSystemKeepsExistingParticles()
    {
        using var host = new HeadlessHost();
        var system = new GameObject("Dust").AddComponent<ParticleSystem>();
        (system.emissionRate, system.startLifetime) = (0, 0.5f);
        system.Emit(5);
        system.Stop();
        host.RunFrames();
        // Stop ends the emission, while the system counts as playing until its last particle has
        // expired.
        Assert.True(system is { particleCount: 5, isEmitting: false, isPlaying: true });
        host.Run(0.6f);
        Assert.True(system is { particleCount: 0, isPlaying: false });
    }

    [Fact]
    public void ParticlesShrinkWithTheirOutlineByDefault()
    {
        using var host = new HeadlessHost();
        var system = new GameObject("Splinter").AddComponent<ParticleSystem>();
        system.look = ParticleLook.Ball;
        system.emissionRate = 0;
        system.startLifetime = 0.5f;
        system.outlineWidth = 2;
        system.Emit(1);
        Assert.Equal((0.15f, 2), GetSizeAndOutline());
        // After 0.48 s of 0.5 s the particle has nearly expired. The limits below are a fifth of
        // the first radius and about a third of the first outline.
        host.Run(0.48f);
        var (radius, outline) = GetSizeAndOutline();
        Assert.True(radius < 0.03f && outline < 0.7f);

        (float Radius, float Outline) GetSizeAndOutline()
        {
            // New batches for each call, so the first instance is the one particle as it is now.
            var meshes = new MeshBatches { pixelsPerUnit = 50 };
            system.AddMeshes(meshes);
            var item = meshes.batches[0].Instances[0];
            return (item.shape.w, item.outlineWidth);
        }
    }
}
