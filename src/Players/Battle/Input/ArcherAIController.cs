using Kelthorn.Engine;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>Lets a bot control an archer.</summary>
public sealed class ArcherAIController : ArcherController
{
    private BotBehavior? bot;

    /// <summary>Skill level of the bot, starting from 1. Higher levels play better.</summary>
    public int Difficulty { get; private set; }

    /// <summary>Creates the bot. Called once.</summary>
    /// <param name="setup">A <see cref="BotSetup"/>.</param>
    public override void Setup(object setup)
    {
        var botSetup = (BotSetup)setup;
        Difficulty = botSetup.Level;
        bot = BotBehavior.Create(botSetup.Behaviour, this);

        ListenToTurns(
            shown: shooter => { if (OnWisplingShownHandler(shooter)) bot?.OnOwnTurnBegin(); },
            switched: shooter => { if (IsOwn(shooter)) bot?.StartTurn(); else bot?.Cancel(); },
            postEffectEnded: archer => { if (IsOwn(archer)) bot?.OnPostEffectEnd(); },
            timedOut: shooter => { if (IsOwn(shooter)) bot?.OnOwnTurnEnd(); });
    }

    /// <summary>Makes the bot plan its shot again. Needed if the bot takes over from a player in the middle of a turn.</summary>
    public void RestartBot() => bot?.Restart();

    protected override void OnFrame() => bot?.Tick(Time.Delta);

    protected override void OnDestroyed() => bot?.Dispose();
}
