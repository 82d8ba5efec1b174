/*
 * Loads the lobby scene and checks that, apart from three excluded events, each announcer event
 * has an entry whose sound names can all be loaded.
 */
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class AnnouncerScriptTests : GameTest
{
    /// <summary>Loads a real match, with the sounds that the scripts have chosen.</summary>
    [Fact]
    public void ScriptsChooseExistingAnnouncerSounds()
    {
        Game.Load("GameLobby");
        Game.RunFrames(2);
        foreach (var audioEvent in Enum.GetValues<AudioEvents>().Except([AudioEvents.none, AudioEvents.weaponSpawn, AudioEvents.Explosion]))
        {
            // An event without an entry gives null here and fails the test on the next line.
            var info = AudioEffectInfo.Find(audioEvent)!;
            Assert.All(info.audioNames, name => Assert.NotNull(AudioLoader.ins!.LoadAudio(info.audioPath, name)));
        }
        Assert.NotNull(AudioEffectMgr.ins);
        Assert.NotNull(BattleBgAudio.ins);
    }
}
