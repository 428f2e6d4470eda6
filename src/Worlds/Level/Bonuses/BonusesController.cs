using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Now and then a <see cref="BonusBox"/> flies by; sooner if the next shooter is in need. It comes from his side, so that he sees it in time. The game that
/// decides the turn draws when, how high and what, and tells the other one.
/// </summary>
public sealed class BonusesController : SingleBehaviour<BonusesController>, IObstacleControllerPart, IObstacleTurnHandler
{
    /// <summary>The other player's game draws before this one counts the turn, and there the last box can have left one turn sooner.</summary>
    private const int LatestCount = 2;

    private static readonly Pair<int, int> turnsBetween = new(5, 8);
    private static readonly Pair<float, float> needs = new(0.25f, 0.35f), heights = new(7, 9.5f);

    private readonly (BonusEffectType Type, float Chance)[] kinds =
        [.. Enum.GetValues<BonusEffectType>().Select(static type => (type, BonusEffect.Create(type, ConfigProvider.GetBonusParams(type)).Chance))];

    private BonusBox? box;
    private int turns, turnsToWait;
    private float need;

    public IObstacleTurnHandler TurnHandler => this;

    /// <summary>Not any more in the frame in which it leaves: a slow frame can bring the other player's game's word of the next one too.</summary>
    private bool HasBox => box is { IsDestroyed: false, Spot: not null };

    public void Activate() => (turnsToWait, need) = (Rnd.Random(turnsBetween), Rnd.Random(needs));

    public void OnTurnPassed()
    {
        if (HasBox) return;
        turns++;
        if (!RoundController.I.IsMaster || (turns < turnsToWait && RoundController.I.GetCurrentArcher().Health.Fraction > need)) return;
        var bonus = new BonusControllerSync(Draw(), (int)RoundController.I.GetCurrentArcher().Side, Rnd.Random(heights));
        SpawnBonus(bonus.Bonus, bonus.RouteNum, bonus.Height);
        MsgRouter.Send(MsgCodeName.BonusControllerSync, bonus);
    }

    /// <summary>Whether the other player's game can have drawn this.</summary>
    public bool CanSpawn(BonusControllerSync bonus) =>
        !HasBox && (turns + LatestCount >= turnsBetween.First || RoundController.I.GetCurrentArcher().Health.Fraction <= needs.Second)
        && bonus.RouteNum is (int)Side.Left or (int)Side.Right && bonus.Height >= heights.First && bonus.Height <= heights.Second;

    /// <summary>Sends a bonus on its way, also at the word of the other player's game.</summary>
    public void SpawnBonus(BonusEffectType bonus, int route, float height)
    {
        (turns, turnsToWait) = (0, Rnd.Random(turnsBetween));
        box = BonusBox.Create();
        box.Init(bonus);
        var spot = SpotController.Create($"Route_{route}", 0, height);
        spot.Attach(box, startMoving: true);
        if (spot.Transporter is LineTransporter way) way.Ended += box.Leave;
        SoundManager.PlaySound("BonusComes", box.Transform.Position);
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    private BonusEffectType Draw()
    {
        float at = Rnd.Random(0, kinds.Sum(static kind => kind.Chance));
        foreach (var (type, chance) in kinds)
        {
            at -= chance;
            if (at <= 0) return type;
        }
        return kinds[^1].Type;                              // rounding
    }
}
