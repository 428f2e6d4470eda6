using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>Lets time pass. An archer who aims holds his aim.</summary>
public sealed class BotDelayAction(Archer archer, float delay) : BotAction(archer)
{
    private bool isDone;
    private TaskInfo task;

    public override bool IsDone => isDone;

    public override void Begin() => task = Tasks.StartAsync(Wait());

    public override void Stop() => task.Stop();

    private IEnumerator Wait()
    {
        for (float left = delay; left > 0; left -= Time.Delta)
        {
            if (Archer.IsAiming) Archer.Notifier.PullAim(Archer.AimBlend, Archer.AimPower);
            yield return null;
        }
        isDone = true;
    }
}
