using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// A heart that contains health from both archers. An archer who hits the heart gets all of it. If nobody does, the heart disappears after
/// a few turns.
/// </summary>
public sealed class HeartBonObject : BonusPickup
{
    public const string Template = ObstaclesController.LayoutFolder + "Bonuses/HeartBonus";

    /// <summary>Name of the message that contains the heart's exact health.</summary>
    private const string HealthWord = "HEALTH";

    /// <summary>Half the height of the heart, in canvas units.</summary>
    private const float Radius = 56;

    /// <summary>How long the two halves take to reach the heart's position, in seconds.</summary>
    private const float GatheringTime = 1;

    /// <summary>How long the heart takes to fly to the winner, in seconds.</summary>
    private const float FlightTime = 0.6f;

    /// <summary>How long the winner glows, in seconds.</summary>
    private const float LightTime = 2;

    /// <summary>How long the heart takes to disappear if nobody has won it, in seconds.</summary>
    private const float FadeTime = 0.4f;

    private float health;

    /// <summary>How far the two halves have come together, from 0 to 1.</summary>
    private float gathered;

    private int turnsLeft;

    /// <summary>Whether the exact health has been sent to or received from the opponent's game.</summary>
    private bool isTold;

    /// <summary>Maximum health that both archers together can have given for the heart.</summary>
    private static float MostHealth
    {
        get
        {
            var round = RoundController.I;
            var heart = (CreateHealthHeartParams)ConfigProvider.GetBonusParams(BonusEffectType.CreateHealthHeart)!;
            return heart.GetShare(round.GetArcher(Side.Left, 0).Health.Max) + heart.GetShare(round.GetArcher(Side.Right, 0).Health.Max);
        }
    }

    public override object? State => IsTaken ? null : (health, turnsLeft);

    private static Team LeftTeam => RoundController.I.GetArcher(Side.Left, 0).Team;

    public static HeartBonObject Create() => Templates.Create(Template)!.Get<HeartBonObject>()!;

    public static SceneObject Build(Transform? parent)
    {
        var heart = new SceneObject("HeartBonus", parent) { Layer = GameLayers.Obstacle };
        heart.Add(new CircleCollider { Radius = Radius / Style.Unit });
        heart.Add(new View { Heart = heart.Add<HeartBonObject>() });
        return heart;
    }

    /// <summary>Sets the heart's health and makes its two halves fly in from the archers.</summary>
    /// <param name="health">Health for the archer who hits the heart.</param>
    /// <param name="turns">Number of turns that each archer has to hit the heart.</param>
    public void Init(float health, int turns)
    {
        this.health = health;
        turnsLeft = 2 * turns + 1;                          // the heart disappears at the start of the turn after the last one
        var controller = TurnController.I;
        Listen(() => controller.ArcherShown += OnTurnPrepared, () => controller.ArcherShown -= OnTurnPrepared);
        StartRoutine(Gather());
    }

    /// <summary>
    /// Sets the heart's health to the exact value from the authoritative game. Both games have taken health from the archers, but only that
    /// game knows for certain how much they had.
    /// </summary>
    public override void OnMessage(string name, byte[]? data)
    {
        if (isTold || name != HealthWord) return;
        if (data?.FromBytes<float>() is not { } told || told > MostHealth || told < OpponentTurnBudget.I.Given) return;
        health = told;
        isTold = true;
    }

    protected override void GiveTo(Archer winner)
    {
        SoundManager.PlaySound("UpgradeParameter", Transform.Position);
        winner.RestoreHealth(health);
        winner.Body.Stuff.ShowAilment(Ailment.Healing, LightTime);
        var way = ToCanvas(winner);
        Show(FlightTime, part => new(way.X * Ease.Smooth(part), way.Y * Ease.Smooth(part)), least: 0.3f);
    }

    /// <summary>
    /// Moves the two halves of the heart together. By then, the heart also exists in the opponent's game, so the authoritative game can
    /// send its exact health.
    /// </summary>
    private IEnumerator Gather()
    {
        while (gathered < 1)
        {
            yield return null;
            gathered = Math.Min(1, gathered + Time.Delta / GatheringTime);
        }
        if (!RoundController.I.IsMaster) yield break;
        isTold = true;
        MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, HealthWord, health.ToBytes()));
    }

    private void OnTurnPrepared(Location shooter)
    {
        if (--turnsLeft > 0) return;
        Show(FadeTime, static _ => default, least: 0);
        Remove();
    }

    /// <summary>Plays the heart's last animation, in which it shrinks and can also move.</summary>
    /// <param name="seconds">Duration of the animation, in seconds.</param>
    /// <param name="place">
    /// Returns the offset from the heart's position, in canvas units. The argument is the progress, from 0 to 1.
    /// </param>
    /// <param name="least">Scale at the end of the animation.</param>
    private void Show(float seconds, Func<float, SKPoint> place, float least)
    {
        var left = LeftTeam;
        float start = Time.Now;
        VisitorView.Show(Transform.Position, seconds, (paper, part) =>
        {
            var at = place(part);
            Obstacles.HealthHeart(paper, at, at, Radius * float.Lerp(1, least, part), start, left);
        }, order: 1);
    }

    /// <summary>Returns the offset from the heart to an archer, in canvas units.</summary>
    private SKPoint ToCanvas(Archer archer) => (archer.Body.Stuff.Hips.Position - Transform.Position).XY().OnCanvas();

    private sealed class View : PaperDrawable
    {
        public required HeartBonObject Heart { get; init; }

        protected override void Draw(Paper paper)
        {
            var round = RoundController.I;
            float rest = 1 - Ease.Smooth(Heart.gathered);
            SKPoint left = Heart.ToCanvas(round.GetArcher(Side.Left, 0));
            SKPoint right = Heart.ToCanvas(round.GetArcher(Side.Right, 0));
            Obstacles.HealthHeart(paper, new(left.X * rest, left.Y * rest), new(right.X * rest, right.Y * rest), Radius, Time.Now, LeftTeam);
        }
    }
}
