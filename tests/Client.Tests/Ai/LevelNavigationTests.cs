/*
 * Checks what the level survey reports as ground while real map objects run in the simulation. A
 * test builds its scene, lets time pass with Game.Run and then asks LevelNavigation.Current
 * through one of the IsGround helpers, which first turn a z position into a grid column. One
 * helper looks near a given height, the other below height 5.
 */
using Client.Ai;
using Client.Data;
using Client.Match;
using Client.Tests.MapObjects;

namespace Client.Tests.Ai;

public sealed class LevelNavigationTests : LevelObjectTest
{
    [Fact]
    public void SurfacesAboutToVanishAreNotGround()
    {
        ResourcesMgr.EnsureLoaders();
        var plates = Template.Load("Map/Templates/MapObject/common/blinkingplatforms.template").Instantiate(null);
        // Two plates take turns. Before one vanishes, both are there for a moment.
        var (left, right) = (plates.transform.Find("Left")!.position.z, plates.transform.Find("Right")!.position.z);
        Game.Run(3);
        Assert.Equal((true, false), (IsGround(left), IsGround(right)));
        Game.Run(1);
        Assert.Equal((false, true), (IsGround(left), IsGround(right)));
        // The left plate is still active, so the false above comes from looking ahead and not from
        // a missing object.
        Assert.True(plates.transform.Find("Left")!.gameObject.activeSelf);
    }

    [Fact]
    public void CrumblingPlateIsNotGroundUntilItHasFallen()
    {
        ResourcesMgr.EnsureLoaders();
        Create<BoxCollider>(new Vector3(0, -1, 0), static floor => floor.size = new Vector3(4, 1, 20), static obj => obj.layer = ConstLayers.Terrain);
        var plate = Template.Load("Map/Templates/MapObject/common/crumble.template").Instantiate(null);
        plate.transform.position = new Vector3(0, 4, 0);
        Game.Run(0.5f);
        CreateCharacter(new Vector3(0, 5.5f, 0));
        Game.Run(0.7f);
        Assert.False(IsGround(0, 4.25f));
        Game.Run(4);
        // The floor's top is at -1 + 0.5 = -0.5, more than 0.2 away from 0. What is found at
        // height 0 is the plate, lying on the floor.
        Assert.True(IsGround(0, 0));
    }

    /// <summary>Fighters don't stand on snakes: a bot that treats them as ground would lie there and wait to land.</summary>
    [Fact]
    public void GroundIsFoundBelowSnakes()
    {
        ResourcesMgr.EnsureLoaders();
        Create<BoxCollider>(new Vector3(0, -0.5f, 0), static floor => floor.size = new Vector3(4, 1, 20), static obj => obj.layer = ConstLayers.Terrain);
        var snake = Template.Load("oldres/Templates/Game/Snake.template").Instantiate(null);
        snake.transform.position = new Vector3(0, 0.5f, 0);
        Game.Run(0.3f);
        // The floor's top is at -0.5 + 0.5 = 0, so this asks for the floor under one of the
        // snake's bodies, not for the snake.
        Assert.True(IsGround(snake.GetComponentInChildren<Rigidbody>()!.position.z, 0));
    }

    /// <summary>The map is as high as maps can be.</summary>
    [Theory]
    [InlineData(-110)]
    [InlineData(110)]
    public void GroundIsFoundFarAboveAndBelowCenter(float height)
    {
        ResourcesMgr.EnsureLoaders();
        Create<GameMgr>(set: static match => match.edgebox_gaming = new()
        {
            edgebox_left = At(0, 40), edgebox_right = At(0, -40), edgebox_up = At(150, 0), edgebox_down = At(-150, 0),
        });
        // The floor spans z = 28 to 32, inside the edges at 40 and -40. Its top is half its
        // thickness above its center, for example at 110.5.
        Create<BoxCollider>(new Vector3(0, height, 30), static floor => floor.size = new Vector3(4, 1, 4), static obj => obj.layer = ConstLayers.Terrain);
        Assert.True(IsGround(30, height + 0.5f));

        static GameObject At(float y, float z) => new("Edge") { transform = { position = new Vector3(0, y, z) } };
    }

    private static bool IsGround(float z, float height) =>
        LevelNavigation.Current.Grid.FindGroundAt(LevelNavigation.Current.Grid.ColumnAt(z), height, 0.2f) is not null;

    private static bool IsGround(float z) => LevelNavigation.Current.Grid.FindGroundBelow(LevelNavigation.Current.Grid.ColumnAt(z), 5) is not null;
}
