using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Sometimes somebody from far away has a look at the unfinished world.</summary>
internal sealed class TrainingBack() : BackController(PaperWorld.Training, "AmbientTraining")
{
    protected override void OnStarted()
    {
        Invite(0.5f, new(10, 30), new(30, 60), Saucer);
        if (RoundController.Exists && RoundController.I.GameMode == GameMode.Training) HideWhatDistracts();
    }

    protected override void Celebrate() { }

    /// <summary>The doll has no colours to defend.</summary>
    private static void HideWhatDistracts()
    {
        var player = RoundController.I.GetPlayerArcher();
        LevelController.I.GetPlatform(player.Side).HideObjects();
        RoundController.I.GetOpponentArcher().Body.SetFlagVisible(false);
    }

    private IEnumerator Saucer()
    {
        SoundManager.PlaySound("TrainingUFO");
        return Visitor(Depth.Sky, 9, Visitors.Saucer);
    }
}
