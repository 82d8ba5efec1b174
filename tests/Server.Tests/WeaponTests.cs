using System.Numerics;
using Wire.Battle;

namespace Server.Tests;

public sealed class WeaponTests
{
    private static readonly Vector3 Place = new(0, 1, 2);

    private readonly WeaponRegistry _registry = new();

    public WeaponTests() => _registry.BeginLevel([(7, 5)]);

    [Fact]
    public void AWeaponHasOneOwnerAtATime()
    {
        var id = _registry.Spawn(new SpawnWeaponRequest([new(4, Place)]))!.Value.Weapons[0].ObjectId;
        Assert.Equal(new WeaponPickedUp(1, id, 4), _registry.PickUp(new(1, id)));
        Assert.Null(_registry.PickUp(new(2, id)));
        Assert.Null(_registry.Throw(new(2, 4, Place, Place)));

        var thrown = _registry.Throw(new(1, 9, Place, Place))!.Value;
        Assert.Equal(4, thrown.Weapon);
        Assert.NotEqual(id, thrown.ObjectId);
        Assert.Null(_registry.Throw(new(1, 4, Place, Place)));
        Assert.Equal(4, _registry.PickUp(new(2, thrown.ObjectId))!.Value.Weapon);

        var dropped = _registry.Drop(new(DropWeaponType.SpawnNew, 2, Place));
        Assert.Equal(4, dropped.LyingWeapon!.Value.Weapon);
        Assert.Null(_registry.Drop(new(DropWeaponType.SpawnNew, 2, Place)).LyingWeapon);
    }

    [Fact]
    public void TheAnswerToTheLongestWishFitsIntoAFrame()
    {
        var wish = new SpawnWeaponRequest([.. Enumerable.Repeat(new WeaponToSpawn(3, Place), 280)]);
        Assert.True(BattleFrames.ForClient.GetMaxFrameLength(BattleMessage.Pack(wish).Bytes.Length) > 0);
        Assert.True(BattleFrames.ForServer.GetMaxFrameLength(BattleMessage.Pack(_registry.Spawn(wish)!.Value).Bytes.Length) > 0);
    }

    [Fact]
    public void WhatLiesInALevelFromTheStartIsGivenOnce()
    {
        Assert.Equal(5, _registry.PickUp(new(1, 7))!.Value.Weapon);
        Assert.Null(_registry.PickUp(new(2, 7)));
        Assert.Equal(2, _registry.PickUp(new(2, 8))!.Value.Weapon);
        Assert.Null(_registry.PickUp(new(1, 8)));
        Assert.Null(_registry.PickUp(new(1, WeaponRegistry.FirstId + 5)));

        _registry.BeginLevel([]);
        Assert.NotNull(_registry.PickUp(new(2, 7)));
    }
}
