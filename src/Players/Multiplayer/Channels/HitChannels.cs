using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

// Channels for hits and status effects, which are reported by the authoritative client.

public sealed class OnDmgDoneToArcherChannel : EventChannel<OnDmgDoneToArcherData>
{
    protected override bool IsPossible(OnDmgDoneToArcherData data) =>
        RemoteOpponent.ArcherExists(data.Loc) && RemoteOpponent.CanDeal(data.Damage, data.Data)
        && data.PartNum >= -1 && data.PartNum < GetArcher(data).Body.Stuff.PartReceivers.Count
        && OpponentTurnBudget.I.AllowsHit(GetArcher(data), GetLoss(data));

    protected override void Apply(OnDmgDoneToArcherData data)
    {
        OpponentTurnBudget.I.RecordHit(GetArcher(data), GetLoss(data));
        GetArcher(data).DealDamage(data.Damage.Base, data.Data, data.Part, data.PartNum);
    }

    private static Archer GetArcher(OnDmgDoneToArcherData data) => RoundController.I.GetArcherByLocation(data.Loc);

    /// <summary>Returns how much health the archer loses through the hit.</summary>
    private static float GetLoss(OnDmgDoneToArcherData data) => GetArcher(data).GetHealthLoss(data.Damage.Base, data.Part);
}

public sealed class OnDmgDoneToShieldChannel : EventChannel<OnDmgDoneToShieldData>
{
    protected override bool IsPossible(OnDmgDoneToShieldData data) =>
        RemoteOpponent.ArcherExists(new(data.Side, 0))
        && RemoteOpponent.CanDeal(data.Damage, data.Data)
        && EffectCheck.IsPossible(data.Stuff, data.EffectSubData)
        && OpponentTurnBudget.I.AllowsHitOnShield(GetArcher(data), GetLoss(data))
        && (!PassesShield(data) || OpponentTurnBudget.I.AllowsEffect(GetArcher(data), data.Stuff, data.EffectSubData));

    protected override bool IsReady(OnDmgDoneToShieldData data) => !RemoteOpponent.AwaitsSplit(data.ArrowID);

    protected override void Apply(OnDmgDoneToShieldData data)
    {
        OpponentTurnBudget.I.RecordHitOnShield(GetArcher(data), GetLoss(data));
        if (PassesShield(data)) OpponentTurnBudget.I.RecordEffect(GetArcher(data), data.Stuff, data.EffectSubData);
        GetArcher(data).Body.Shield?.TakeDamage(
            data.Damage, data.Data, MissileCounter.I.GetArrow(data.ArrowID), PostEffect.Create(data.Stuff, data.EffectSubData));
    }

    private static Archer GetArcher(OnDmgDoneToShieldData data) => RoundController.I.GetArcher(data.Side, 0);

    /// <summary>Returns how many shield points the hit removes.</summary>
    private static float GetLoss(OnDmgDoneToShieldData data) =>
        MissileCounter.I.GetArrow(data.ArrowID)?.Arrowhead.GetShieldLoss(data.Damage.Base) ?? data.Damage.Base;

    /// <summary>Whether the hit causes a status effect that reaches the archer behind the shield.</summary>
    private static bool PassesShield(OnDmgDoneToShieldData data) => PostEffect.Create(data.Stuff, data.EffectSubData) is { PassesShield: true };
}

public sealed class OnRestorArcherHealthChannel : EventChannel<OnRestorArcherHealthData>
{
    /// <summary>
    /// Accepts positive and negative values. Negative ones come from a bonus that reduces an archer's health, though never to 0.
    /// </summary>
    protected override bool IsPossible(OnRestorArcherHealthData data) =>
        RemoteOpponent.ArcherExists(data.Loc) && RoundController.I.GetArcherByLocation(data.Loc) is var archer
        && data.Value <= archer.Health.Max && archer.Health.Current + data.Value > 0
        && OpponentTurnBudget.I.AllowsHealthChange(archer, data.Value);

    protected override void Apply(OnRestorArcherHealthData data)
    {
        var archer = RoundController.I.GetArcherByLocation(data.Loc);
        OpponentTurnBudget.I.RecordHealthChange(archer, data.Value);
        archer.RestoreHealth(data.Value);
    }
}

public sealed class OnInteractWithArcherChannel : EventChannel<OnInteractWithArcherData>
{
    /// <summary>
    /// Only accepted for the opponent's archer during the opponent's turn. The message reports electric shocks, which archers only get
    /// while aiming.
    /// </summary>
    protected override bool IsPossible(OnInteractWithArcherData data) => RemoteOpponent.Controls(data.Loc);

    protected override void Apply(OnInteractWithArcherData data) => RoundController.I.GetArcherByLocation(data.Loc).Interact(data.Value);
}

public sealed class OnPostEffectAddedChannel : EventChannel<OnPostEffectAddedData>
{
    protected override bool IsPossible(OnPostEffectAddedData data) =>
        RemoteOpponent.ArcherExists(data.Loc) && data.Stuff.SourceType != EffectSourceType.None && EffectCheck.IsPossible(data.Stuff, data.SubData)
        && OpponentTurnBudget.I.AllowsEffect(RoundController.I.GetArcherByLocation(data.Loc), data.Stuff, data.SubData);

    protected override void Apply(OnPostEffectAddedData data)
    {
        var archer = RoundController.I.GetArcherByLocation(data.Loc);
        OpponentTurnBudget.I.RecordEffect(archer, data.Stuff, data.SubData);
        archer.AddPostEffect(PostEffect.Create(data.Stuff, data.SubData)!);
    }
}

public sealed class OnEffectTransfChannel : EventChannel<OnPostEffectTransferedData>
{
    protected override bool IsPossible(OnPostEffectTransferedData data) =>
        RemoteOpponent.CanDispel(data.From) && RemoteOpponent.ArcherExists(data.To) && data.From != data.To;

    protected override void Apply(OnPostEffectTransferedData data) =>
        Archer.RemoteTransfer(RoundController.I.GetArcherByLocation(data.From), RoundController.I.GetArcherByLocation(data.To), data.ID);
}

public sealed class OnRemoveAllPostEffectsChannel : EventChannel<OnRemoveAllPostEffectsData>
{
    protected override bool IsPossible(OnRemoveAllPostEffectsData data) => RemoteOpponent.CanDispel(data.From);

    protected override void Apply(OnRemoveAllPostEffectsData data) => RoundController.I.GetArcherByLocation(data.From).RemoveAllPostEffects();
}

public sealed class OnForceEndPostEffectsChannel : EventChannel<OnForceEndPostEffectsData>
{
    protected override bool IsPossible(OnForceEndPostEffectsData data) => RemoteOpponent.CanDispel(data.From);

    protected override void Apply(OnForceEndPostEffectsData data) => RoundController.I.GetArcherByLocation(data.From).ForceEndPostEffects();
}

public sealed class DropHatChannel : RecordChannel<Location>
{
    protected override bool IsPossible(Location data) => RemoteOpponent.ArcherExists(data);

    protected override void Apply(Location data) => RoundController.I.GetArcherByLocation(data).Body.DropItems();
}
