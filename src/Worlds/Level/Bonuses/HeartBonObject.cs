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

/// <summary>Health of both archers. It waits some turns for somebody who hits it.</summary>
public sealed class HeartBonObject : BonusPickup
{
    public const string Template = ObstaclesController.LayoutFolder + "Bonuses/HeartBonus";

    private const string HealthWord = "HEALTH";
    private const float Radius = 56, GatheringTime = 1, FlightTime = 0.6f, LightTime = 2, FadeTime = 0.4f;

    private float health, gathered;
    private int turnsLeft;
    private bool isTold;

    /// <summary>Both can't have given more than that.</summary>
    private static float MostHealth
    {
        get
        {
            var (round, heart) = (RoundController.I, (CreateHealthHeartParams)ConfigProvider.GetBonusParams(BonusEffectType.CreateHealthHeart)!);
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

    /// <param name="health">For who hits it.</param>
    /// <param name="turns">Of each archer, in which it can be won.</param>
    public void Init(float health, int turns)
    {
        (this.health, turnsLeft) = (health, 2 * turns + 1);
        var controller = TurnController.I;
        Listen(() => controller.ArcherShown += OnTurnPrepared, () => controller.ArcherShown -= OnTurnPrepared);
        StartRoutine(Gather());
    }

    /// <summary>Both games have taken health from the archers, but only the one that decides the turn knows for sure how much they had. It tells that once.</summary>
    public override void OnMessage(string name, byte[]? data)
    {
        if (isTold || name != HealthWord || data?.FromBytes<float>() is not { } told || told > MostHealth || told < OpponentTurnBudget.I.Given) return;
        (health, isTold) = (told, true);
    }

    protected override void GiveTo(Archer winner)
    {
        SoundManager.PlaySound("UpgradeParameter", Transform.Position);
        winner.RestoreHealth(health);
        winner.Body.Stuff.ShowAilment(Ailment.Healing, LightTime);
        var way = ToCanvas(winner);
        Show(FlightTime, part => new(way.X * Ease.Smooth(part), way.Y * Ease.Smooth(part)), least: 0.3f);
    }

    /// <summary>Its halves come from the archers. When they have met, it is also in the other player's game, which can be told of it.</summary>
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

    /// <summary>Its last moment.</summary>
    private void Show(float seconds, Func<float, SKPoint> place, float least)
    {
        var (left, start) = (LeftTeam, Time.Now);
        VisitorView.Show(Transform.Position, seconds, (paper, part) =>
        {
            var at = place(part);
            Obstacles.HealthHeart(paper, at, at, Radius * float.Lerp(1, least, part), start, left);
        }, order: 1);
    }

    private SKPoint ToCanvas(Archer archer) => (archer.Body.Stuff.Hips.Position - Transform.Position).XY().OnCanvas();

    private sealed class View : PaperDrawable
    {
        public required HeartBonObject Heart { get; init; }

        protected override void Draw(Paper paper)
        {
            var round = RoundController.I;
            float rest = 1 - Ease.Smooth(Heart.gathered);
            SKPoint left = Heart.ToCanvas(round.GetArcher(Side.Left, 0)), right = Heart.ToCanvas(round.GetArcher(Side.Right, 0));
            Obstacles.HealthHeart(paper, new(left.X * rest, left.Y * rest), new(right.X * rest, right.Y * rest), Radius, Time.Now, LeftTeam);
        }
    }
}
