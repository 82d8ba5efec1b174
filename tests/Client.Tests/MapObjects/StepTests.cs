/*
 * Checks level pieces that act by time or on command: step sequences, a spawner and a cannon. Make
 * builds a component and Host.Run advances the simulation; whether this client is the host of the
 * match is set separately through Connect. Tests that spawn objects load the resources and create
 * MultiPlayerMgr first, since made objects are looked up there by id.
 */
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Wire.Battle;

namespace Client.Tests.MapObjects;

public sealed class StepTests : LevelThingTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void StepsFollowOneAnotherAndAShortRingHangsNothing(bool isLoop)
    {
        var (first, second) = (new GameObject("first"), new GameObject("second"));
        Make<MapObjectActive>(default, steps =>
        {
            steps.isLoop = isLoop;
            // Each step hides one object and shows the other, so the active pair tells which step
            // is current. The null entry must be skipped without stopping the step.
            steps.mObjectActiveData_1s =
            [
                new() { time = 1, mObjectActiveData_0s = [new() { mGameObjects = [first, null] }, new() { mGameObjects = [second], isActive = true }] },
                new() { time = 1, mObjectActiveData_0s = [new() { mGameObjects = [first], isActive = true }, new() { mGameObjects = [second] }] },
            ];
        });
        // Both steps last 0 seconds. If the ring went round until time had passed, the next Run
        // wouldn't return.
        Make<MapObjectActive>(default, static ring => ring.mObjectActiveData_1s = [new(), new()]);
        Host.Run(0.5f);
        Assert.Equal((false, true), (first.activeSelf, second.activeSelf));
        Host.Run(1);
        Assert.Equal((true, false), (first.activeSelf, second.activeSelf));
        // At 2.5 seconds both steps are over: a loop is back in the first, which shows the second
        // object, otherwise the last step's state remains.
        Host.Run(1);
        Assert.Equal(isLoop, second.activeSelf);
    }

    [Fact]
    public void WhatALevelMakesHasTheSameNumbersEverywhereAndNeverOneOfTheHosts()
    {
        ResourcesMgr.Ensure();
        var registry = Make<MultiPlayerMgr>();
        var level = new GameObject("level").AddComponent<MapSceneRoot>();
        var hatch = Template.Load("Map/Templates/MapObject/common/dropper.template").Instantiate(level.transform);
        level.AutoLoadSyncable(null);
        // The other machines get only the command.
        Connect(false);
        hatch.GetComponentInChildren<MapObjectSpawn>()!.SyncMapCustomCmd(1);
        hatch.GetComponentInChildren<MapObjectSpawn>()!.SyncMapCustomCmd(7);

        // Command 1 makes one object and command 7 none, so exactly one is found.
        var made = Assert.Single(level.GetComponentsInChildren<SyncableObject>());
        Assert.Same(made, registry.GetSyncObject(made.id));
        Assert.InRange(made.id, 10_000, short.MaxValue);
        Assert.Equal(level.id + 1, registry.AutoGenSpawnIdBaseOnThisMap());
    }

    [Fact]
    public void OnlyTheHostsCannonShoots()
    {
        ResourcesMgr.Ensure();
        var link = Connect(true);
        Make<MultiPlayerMgr>();
        var cannon = Make<MapObjectShooter>(default, static cannon => (cannon.start_time, cannon.per_time) = (1, 1));
        cannon.SetLevelRunning(true);
        Host.Run(3.5f);
        Assert.Equal(2, link.Sent.OfType<SpawnObject>().Count());
        Assert.Equal(2, Object.FindObjectsOfType<ColliderPlayerDamageHolder>().Length);
        // Without the host role, two more seconds must add no shot to the two already sent.
        link.IsHost = false;
        Host.Run(2);
        Assert.Equal(2, link.Sent.OfType<SpawnObject>().Count());
    }
}
