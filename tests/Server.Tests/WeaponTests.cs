/*
 * Follows weapons through one WeaponRegistry as they are placed by the level or spawned, then
 * picked up, thrown and dropped. A null result means that the registry refuses the request. xUnit
 * makes a new instance per test, so each starts with a fresh registry whose level holds object 7,
 * a weapon of kind 5.
 */
using System.Numerics;
using Wire.Battle;

namespace Server.Tests;

public sealed class WeaponTests
{
    private static readonly Vector3 s_position = new(0, 1, 2);

    private readonly WeaponRegistry _registry = new();

    public WeaponTests() => _registry.BeginLevel([(ObjectId: 7, Weapon: 5)]);

    [Fact]
    public void WeaponHasOneOwner()
    {
        var id = _registry.Spawn(new SpawnWeaponRequest([new(4, s_position)]))!.Value.Weapons[0].ObjectId;
        Assert.Equal(new WeaponPickedUp(1, id, 4), _registry.PickUp(new(1, id)));
        Assert.Null(_registry.PickUp(new(2, id)));
        Assert.Null(_registry.Throw(new(2, 4, s_position, s_position)));

        // Player 1 names kind 9, but the registry goes by what it recorded at the pickup, which is
        // 4. The thrown weapon lies there under a new id.
        var thrown = _registry.Throw(new(1, 9, s_position, s_position))!.Value;
        Assert.Equal(4, thrown.Weapon);
        Assert.NotEqual(id, thrown.ObjectId);
        Assert.Null(_registry.Throw(new(1, 4, s_position, s_position)));
        Assert.Equal(4, _registry.PickUp(new(2, thrown.ObjectId))!.Value.Weapon);

        var dropped = _registry.Drop(new(DropWeaponType.SpawnNew, 2, s_position));
        Assert.Equal(4, dropped.LyingWeapon!.Value.Weapon);
        Assert.Null(_registry.Drop(new(DropWeaponType.SpawnNew, 2, s_position)).LyingWeapon);
    }

    [Fact]
    public void LongestSpawnRequestAndReplyFitIntoFrames()
    {
        // GetMaxFrameLength is negative for a message that is too long.
        var request = new SpawnWeaponRequest([.. Enumerable.Repeat(new WeaponToSpawn(3, s_position), 280)]);
        Assert.True(BattleFrameFormat.ForClient.GetMaxFrameLength(BattleMessage.Pack(request).Bytes.Length) > 0);
        Assert.True(BattleFrameFormat.ForServer.GetMaxFrameLength(BattleMessage.Pack(_registry.Spawn(request)!.Value).Bytes.Length) > 0);
    }

    [Fact]
    public void PlacedWeaponCanBePickedUpOnce()
    {
        Assert.Equal(5, _registry.PickUp(new(1, 7))!.Value.Weapon);
        Assert.Null(_registry.PickUp(new(2, 7)));
        // The server doesn't know object 8, and takes it for a weapon of the default kind.
        Assert.Equal(2, _registry.PickUp(new(2, 8))!.Value.Weapon);
        Assert.Null(_registry.PickUp(new(1, 8)));
        // Unlike object 8, an id above FirstId that was never spawned is refused.
        Assert.Null(_registry.PickUp(new(1, WeaponRegistry.FirstId + 5)));

        _registry.BeginLevel([]);
        // The new level has forgotten that object 7 was taken.
        Assert.NotNull(_registry.PickUp(new(2, 7)));
    }
}
