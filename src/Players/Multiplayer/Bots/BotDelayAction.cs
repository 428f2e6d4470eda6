using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>Waits for a fixed time. If the archer is aiming, they hold their aim.</summary>
/// <param name="archer">The bot's archer.</param>
/// <param name="delay">How long to wait, in seconds.</param>
public sealed class BotDelayAction(Archer archer, float delay) : BotAction(archer)
{
    private bool isDone;
    private TaskInfo task;

    public override bool IsDone => isDone;

    public override void Begin() => task = Tasks.StartAsync(Wait());

    public override void Stop() => task.Stop();

    private IEnumerator Wait()
    {
        for (float remaining = delay; remaining > 0; remaining -= Time.Delta)
        {
            if (Archer.IsAiming) Archer.Notifier.PullAim(Archer.AimBlend, Archer.AimPower);
            yield return null;
        }
        isDone = true;
    }
}
