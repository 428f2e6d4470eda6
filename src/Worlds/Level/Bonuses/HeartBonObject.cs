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
/// A heart that contains health taken from both archers. The first archer to hit it gets all of this health. If nobody does, the heart
/// disappears after a few turns.
/// </summary>
public sealed class HeartBonObject : BonusPickup
{
    public const string Template = ObstaclesController.LayoutFolder + "Bonuses/HeartBonus";

    /// <summary>Name of the message that sends the heart's exact health to the opponent's client.</summary>
    private const string HealthMessage = "HEALTH";

    /// <summary>Half the height of the heart, in canvas units.</summary>
    private const float Radius = 56;

    /// <summary>How long the two halves of the heart take to fly in from the archers, in seconds.</summary>
    private const float GatheringTime = 1;

    /// <summary>How long the heart takes to fly to the archer who hit it, in seconds.</summary>
    private const float FlightTime = 0.6f;

    /// <summary>How long the archer who hit the heart glows, in seconds.</summary>
    private const float GlowTime = 2;

    /// <summary>How long the heart takes to disappear if nobody has won it, in seconds.</summary>
    private const float FadeTime = 0.4f;

    private float health;

    /// <summary>How far the two halves of the heart have come together, from 0 to 1.</summary>
    private float gatherProgress;

    private int turnsLeft;

    /// <summary>Whether the exact health has been sent to or received from the opponent's client.</summary>
    private bool isHealthSynced;

    /// <summary>Maximum health that the heart can contain, based on both archers' maximum health.</summary>
    private static float MaxHealth
    {
        get
        {
            var round = RoundController.I;
            var heart = (CreateHealthHeartParams)ConfigProvider.GetBonusParams(BonusEffectType.CreateHealthHeart)!;
            return heart.GetShare(round.GetArcher(Side.Left, 0).Health.Max) + heart.GetShare(round.GetArcher(Side.Right, 0).Health.Max);
        }
    }

    public override object? State => IsRemoved ? null : (health, turnsLeft);

    private static Team LeftTeam => RoundController.I.GetArcher(Side.Left, 0).Team;

    public static HeartBonObject Create() => Templates.Create(Template)!.Get<HeartBonObject>()!;

    public static SceneObject Build(Transform? parent)
    {
        var heart = new SceneObject("HeartBonus", parent) { Layer = GameLayers.Obstacle };
        heart.Add(new CircleCollider { Radius = Radius / Style.WorldUnit });
        heart.Add(new View { Heart = heart.Add<HeartBonObject>() });
        return heart;
    }

    /// <summary>Sets the heart's health and makes its two halves fly in from the archers.</summary>
    /// <param name="health">Amount of health for the archer who hits the heart.</param>
    /// <param name="turns">Number of turns in which each archer can try to hit the heart.</param>
    public void Init(float health, int turns)
    {
        this.health = health;
        turnsLeft = 2 * turns + 1;                          // the heart disappears at the start of the turn after the final one
        var controller = TurnController.I;
        Listen(() => controller.ArcherShown += OnTurnPrepared, () => controller.ArcherShown -= OnTurnPrepared);
        StartRoutine(Gather());
    }

    /// <summary>
    /// Sets the heart's health to the exact value from the authoritative client. Both clients have taken health from the archers, but only
    /// the authoritative one knows for certain how much they had.
    /// </summary>
    public override void OnMessage(string name, byte[]? data)
    {
        if (isHealthSynced || name != HealthMessage) return;
        if (data?.FromBytes<float>() is not { } newHealth || newHealth > MaxHealth || newHealth < OpponentTurnBudget.I.HealthGivenForHeart)
            return;
        health = newHealth;
        isHealthSynced = true;
    }

    protected override void GiveTo(Archer winner)
    {
        SoundManager.PlaySound("UpgradeParameter", Transform.Position);
        winner.RestoreHealth(health);
        winner.Body.Stuff.ShowAilment(Ailment.Healing, GlowTime);
        var winnerOffset = GetCanvasOffset(winner);
        PlayLastAnimation(FlightTime, progress => new(winnerOffset.X * Ease.Smooth(progress), winnerOffset.Y * Ease.Smooth(progress)), endScale: 0.3f);
    }

    /// <summary>
    /// Coroutine that moves the two halves of the heart together. The authoritative client then sends the exact health, because by that
    /// time the heart also exists on the opponent's client.
    /// </summary>
    private IEnumerator Gather()
    {
        while (gatherProgress < 1)
        {
            yield return null;
            gatherProgress = Math.Min(1, gatherProgress + Time.Delta / GatheringTime);
        }
        if (!RoundController.I.IsMaster) yield break;
        isHealthSynced = true;
        MsgRouter.Send(MsgCodeName.MessageToObstacle, new MsgToObstData(Id, HealthMessage, health.ToBytes()));
    }

    private void OnTurnPrepared(Location shooter)
    {
        if (--turnsLeft > 0) return;
        PlayLastAnimation(FadeTime, static _ => default, endScale: 0);
        Remove();
    }

    /// <summary>Plays the heart's final animation, in which it shrinks and can also move.</summary>
    /// <param name="seconds">Duration of the animation, in seconds.</param>
    /// <param name="getOffset">
    /// Returns the offset from the heart's position, in canvas units. Receives the animation progress, from 0 to 1.
    /// </param>
    /// <param name="endScale">Scale at the end of the animation, relative to the heart's normal size.</param>
    private void PlayLastAnimation(float seconds, Func<float, SKPoint> getOffset, float endScale)
    {
        var leftTeam = LeftTeam;
        float start = Time.WrappedNow;
        TimedDrawing.Show(Transform.Position, seconds, (paper, progress) =>
        {
            var offset = getOffset(progress);
            Obstacles.HealthHeart(paper, offset, offset, Radius * float.Lerp(1, endScale, progress), start, leftTeam);
        }, order: 1);
    }

    /// <summary>Returns the offset from the heart to an archer, in canvas units.</summary>
    private SKPoint GetCanvasOffset(Archer archer) => (archer.Body.Stuff.Hips.Position - Transform.Position).XY().ToCanvas();

    private sealed class View : PaperDrawable
    {
        public required HeartBonObject Heart { get; init; }

        protected override void Draw(Paper paper)
        {
            var round = RoundController.I;
            float distanceLeft = 1 - Ease.Smooth(Heart.gatherProgress);
            SKPoint leftOffset = Heart.GetCanvasOffset(round.GetArcher(Side.Left, 0));
            SKPoint rightOffset = Heart.GetCanvasOffset(round.GetArcher(Side.Right, 0));
            Obstacles.HealthHeart(
                paper,
                new(leftOffset.X * distanceLeft, leftOffset.Y * distanceLeft),
                new(rightOffset.X * distanceLeft, rightOffset.Y * distanceLeft),
                Radius, Time.WrappedNow, LeftTeam);
        }
    }
}
