using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Tests.App;
using Morvek.Common;

namespace Kelthorn.Tests.Battle;

/// <summary>A player's first battle.</summary>
public sealed class DollFightTest
{
    private StartedGame game = null!;

    private static Archer You => RoundController.I.GetArcher(Side.Left, 0);

    private static Archer Doll => RoundController.I.GetArcher(Side.Right, 0);

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        ProfileManager.SetProfile(new());
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        PendingBattleMode.Set(GameMode.Doll);
        SceneLoader.LoadScene(SceneId.Round);
        AwaitTurn();
    }

    [TearDown]
    public void TearDown()
    {
        ProfileManager.SetProfile(new());
        game.Dispose();
    }

    /// <summary>What the dots promise, the arrow keeps.</summary>
    [Test]
    public void ItIsKnownBeforeWhatAShotWouldHit()
    {
        (float Wind, float Pull, float Aim, bool Hits)[] shots =
            [(0, 1, 0.55f, false), (0, 1, 0.59f, true), (0, 1, 0.63f, false), (0, 0.92f, 0.57f, false), (0, 0.92f, 0.6f, true), (5, 1, 0.57f, false), (5, 1, 0.605f, true)];
        foreach (var (wind, pull, aim, hits) in shots)
        {
            Doll.SetHealth(new ArcherHealth(100));
            PlayTerms.ForceWind(wind, -1);
            var hand = Draw(aim, pull);
            Assert.That(ShotTrack.Of(You, You.AimBlend, You.AimPower).Hits(Doll, ShotTrack.WindFor(You)), Is.EqualTo(hits), $"aim {aim}, pull {pull}, wind {wind}");
            game.Stage.Frame(events: new InputEvent.MouseButton(0, false, hand));
            game.Stage.Run(1);
            AwaitTurn();
            Assert.That(Doll.Health.Current < 100, Is.EqualTo(hits), $"the arrow of aim {aim}, pull {pull}, wind {wind}");
        }
    }

    /// <summary>Holds the string with the mouse until the arms have followed.</summary>
    private Vector2 Draw(float aim, float pull)
    {
        var screen = Stage.Current.Screen.Size;
        float angle = MathUtils.AimToAngle(aim, towardRight: true).ToRadians();
        var (start, way) = (screen * new Vector2(0.66f, 0.44f), -DragAimInput.FullPull * pull * screen.Y * new Vector2(MathF.Cos(angle), MathF.Sin(angle)));
        game.Stage.Frame(events: new InputEvent.MouseButton(0, true, start));
        game.Stage.Frame(events: new InputEvent.PointerMoved(start + way / 2));
        game.Stage.Frame(events: new InputEvent.PointerMoved(start + way));
        game.Stage.Run(1.5);
        return start + way;
    }

    private void AwaitTurn()
    {
        Assert.That(game.Stage.RunUntil(static () => RoundUI.Exists && RoundUI.I.CurrentArcher is { Body.IsReady: true } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown), "The player's turn doesn't come.");
        game.Stage.Run(0.5);
    }
}
