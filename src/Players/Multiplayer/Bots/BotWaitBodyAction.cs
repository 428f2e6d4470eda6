using System.Collections;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>Changes the arrow, and waits until the archer is ready to shoot it.</summary>
public sealed class BotWaitBodyAction(Archer archer, ArrowheadType arrowhead) : BotAction(archer)
{
    private bool isDone;
    private TaskInfo task;

    public override bool IsDone => isDone;

    public override void Begin() => task = Tasks.StartAsync(Change());

    public override void Stop() => task.Stop();

    private IEnumerator Change()
    {
        Archer.Notifier.ChangeArrow(arrowhead);
        while (!Archer.Body.IsReady) yield return null;
        isDone = true;
    }
}
