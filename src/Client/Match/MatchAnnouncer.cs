using Client.Presentation;

namespace Client.Match;

/// <summary>What the announcer says about the state of a level.</summary>
internal sealed class MatchAnnouncer
{
    private const float TwoLeftDelay = 10;
    private const float LongLevel = 20;

    private float leftTwoAudioTimer = -1;
    private float gameLevelTime;
    private bool firstBloodCreate;

    public void LevelBegins() => (gameLevelTime, leftTwoAudioTimer) = (0, -1);

    public void LevelEnds() => leftTwoAudioTimer = -1;

    /// <summary>If they don't finish each other soon, he says so.</summary>
    public void TwoAreLeft() => leftTwoAudioTimer = TwoLeftDelay;

    public void SomebodyWasKilled()
    {
        if (!firstBloodCreate)
        {
            firstBloodCreate = true;
            AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.firstBlood);
        }
    }

    public void Run(GameMgr match)
    {
        var alive = match.characterWhoIsNotDeath.Count;
        if (leftTwoAudioTimer > 0)
        {
            leftTwoAudioTimer -= Time.deltaTime;
            if (leftTwoAudioTimer <= 0 && alive == 2)
            {
                AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.leftTow);
            }
        }
        var before = gameLevelTime;
        gameLevelTime += Time.deltaTime;
        if (before < LongLevel && gameLevelTime >= LongLevel && alive is (3 or 4))
        {
            AudioEffectMgr.ins?.PostAudioEvent(alive == 3 ? AudioEvents.roundTime3 : AudioEvents.roundTime4);
        }
    }
}
