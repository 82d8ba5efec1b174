using Client.MapObjects;
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class FollowTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose()
    {
        Follow.edgesForCameras = null;
        _host.Dispose();
    }

    [Fact]
    public void JumpsToItsTargetButStaysInItsDepth()
    {
        var (follow, target) = Make(new Vector3(5, 20, 30));
        follow.y = 1;
        follow.SetOffset(2, 3);
        _host.Step();
        Assert.Equal(new Vector3(-100, 24, 32), follow.transform.position);

        follow.SetEnable(false);
        target.position = Vector3.zero;
        _host.Step();
        Assert.Equal(new Vector3(-100, 24, 32), follow.transform.position);
    }

    [Fact]
    public void ATeamCameraGlidesAndKeepsWithinTheLevel()
    {
        var (follow, _) = Make(new Vector3(0, 0, 500));
        follow.gameObject.AddComponent<Camera>().orthographic = true;
        LevelEdges? edges = null;
        Follow.edgesForCameras = () => edges;
        _host.Step();
        Assert.Equal(new Vector3(-100, 0, 0), follow.transform.position);

        edges = new LevelEdges(-100, 100, -5, 5);
        _host.Step();
        Assert.InRange(follow.transform.position.z, 1, 10);
        _host.Run(5);
        Assert.InRange(follow.transform.position.z, 70, 97);
        Assert.Equal(0, follow.transform.position.y);
    }

    [Fact]
    public void AnEffectSticksToTheSpotThatWasHit()
    {
        var target = new GameObject().transform;
        var effect = new GameObject().AddComponent<FollowTransformOffset>();
        effect.Init(target, new Vector3(0, 1, 2));
        target.position = new Vector3(0, 10, 0);
        _host.Step();
        Assert.Equal(new Vector3(0, 11, 2), effect.transform.position);
    }

    private static (Follow Follow, Transform Target) Make(Vector3 place)
    {
        var target = new GameObject("target").transform;
        target.position = place;
        var follow = new GameObject("follower") { transform = { position = new Vector3(-100, 0, 0) } }.AddComponent<Follow>();
        follow.target = target;
        return (follow, target);
    }
}
