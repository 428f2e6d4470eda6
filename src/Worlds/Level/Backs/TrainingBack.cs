using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Background of the training world, which is designed to look unfinished. A flying saucer sometimes passes by.</summary>
internal sealed class TrainingBack() : BackController(PaperWorld.Training, "AmbientTraining")
{
    protected override void OnStarted()
    {
        RepeatEvent(0.5f, new(10, 30), new(30, 60), ShowSaucer);
        if (RoundController.Exists && RoundController.I.GameMode == GameMode.Training) HideDistractions();
    }

    protected override void Celebrate() { }

    /// <summary>Hides the training dummy's flag and the decorations on the player's platform.</summary>
    private static void HideDistractions()
    {
        var player = RoundController.I.GetPlayerArcher();
        LevelController.I.GetPlatform(player.Side).HideObjects();
        RoundController.I.GetOpponentArcher().Body.SetFlagVisible(false);
    }

    private IEnumerator ShowSaucer()
    {
        SoundManager.PlaySound("TrainingUFO");
        return ShowVisitor(Depth.Sky, 9, Visitors.Saucer);
    }
}
