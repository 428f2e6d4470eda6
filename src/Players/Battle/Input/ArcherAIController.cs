using Kelthorn.Engine;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>Lets a bot move the archer.</summary>
public sealed class ArcherAIController : ArcherController
{
    private BotBehavior? bot;

    /// <summary>From 1; the higher, the better it plays.</summary>
    public int Difficulty { get; private set; }

    /// <param name="setup"><see cref="BotSetup"/>.</param>
    public override void Setup(object setup)
    {
        var wanted = (BotSetup)setup;
        Difficulty = wanted.Level;
        bot = BotBehavior.Create(wanted.Behaviour, this);
        ListenToTurns(
            shooter => { if (OnWisplingShownHandler(shooter)) bot?.OnOwnTurnBegin(); },
            shooter => { if (IsOwn(shooter)) bot?.StartTurn(); else bot?.Cancel(); },
            archer => { if (IsOwn(archer)) bot?.OnPostEffectEnd(); },
            shooter => { if (IsOwn(shooter)) bot?.OnOwnTurnEnd(); });
    }

    /// <summary>It takes over in the middle of a turn.</summary>
    public void RestartBot() => bot?.Restart();

    protected override void OnFrame() => bot?.Tick(Time.Delta);

    protected override void OnDestroyed() => bot?.Dispose();
}
