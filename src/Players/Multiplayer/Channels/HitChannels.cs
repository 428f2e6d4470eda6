using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

// What hits and effects do to the archers, as the game has worked out that decides the turn.

public sealed class OnDmgDoneToArcherChannel : EventChannel<OnDmgDoneToArcherData>
{
    protected override bool IsPossible(OnDmgDoneToArcherData data) =>
        Rival.Knows(data.Loc) && Rival.CanDeal(data.Damage, data.Data) && data.PartNum >= -1
        && data.PartNum < RoundController.I.GetArcherByLocation(data.Loc).Body.Stuff.PartReceivers.Count;

    protected override void Apply(OnDmgDoneToArcherData data) =>
        RoundController.I.GetArcherByLocation(data.Loc).DealDamage(data.Damage.Base, data.Data, data.Part, data.PartNum);
}

public sealed class OnDmgDoneToShieldChannel : EventChannel<OnDmgDoneToShieldData>
{
    protected override bool IsPossible(OnDmgDoneToShieldData data) =>
        Rival.Knows(new(data.Side, 0)) && Rival.CanDeal(data.Damage, data.Data) && EffectCheck.IsKnown(data.Stuff, data.EffectSubData);

    protected override bool IsReady(OnDmgDoneToShieldData data) => !Rival.IsAhead(data.ArrowID);

    protected override void Apply(OnDmgDoneToShieldData data) => RoundController.I.GetArcher(data.Side, 0).Body.Shield?
        .TakeDamage(data.Damage, data.Data, MissileCounter.I.GetArrow(data.ArrowID), PostEffect.Create(data.Stuff, data.EffectSubData));
}

public sealed class OnRestorArcherHealthChannel : EventChannel<OnRestorArcherHealthData>
{
    /// <summary>Who has to share his health is healed by less than nothing, but nobody gives his last.</summary>
    protected override bool IsPossible(OnRestorArcherHealthData data) =>
        Rival.Knows(data.Loc) && RoundController.I.GetArcherByLocation(data.Loc).Health is var health && data.Value <= health.Max && health.Current + data.Value > 0;

    protected override void Apply(OnRestorArcherHealthData data) => RoundController.I.GetArcherByLocation(data.Loc).RestoreHealth(data.Value);
}

public sealed class OnInteractWithArcherChannel : EventChannel<OnInteractWithArcherData>
{
    protected override bool IsPossible(OnInteractWithArcherData data) => Rival.Knows(data.Loc);

    protected override void Apply(OnInteractWithArcherData data) => RoundController.I.GetArcherByLocation(data.Loc).Interact(data.Value);
}

public sealed class OnPostEffectAddedChannel : EventChannel<OnPostEffectAddedData>
{
    protected override bool IsPossible(OnPostEffectAddedData data) =>
        Rival.Knows(data.Loc) && data.Stuff.SourceType != EffectSourceType.None && EffectCheck.IsKnown(data.Stuff, data.SubData);

    protected override void Apply(OnPostEffectAddedData data) =>
        RoundController.I.GetArcherByLocation(data.Loc).AddPostEffect(PostEffect.Create(data.Stuff, data.SubData)!);
}

public sealed class OnEffectTransfChannel : EventChannel<OnPostEffectTransferedData>
{
    protected override bool IsPossible(OnPostEffectTransferedData data) => Rival.Knows(data.From) && Rival.Knows(data.To) && data.From != data.To;

    protected override void Apply(OnPostEffectTransferedData data) =>
        Archer.RemoteTransfer(RoundController.I.GetArcherByLocation(data.From), RoundController.I.GetArcherByLocation(data.To), data.ID);
}

public sealed class OnRemoveAllPostEffectsChannel : EventChannel<OnRemoveAllPostEffectsData>
{
    protected override bool IsPossible(OnRemoveAllPostEffectsData data) => Rival.Knows(data.From);

    protected override void Apply(OnRemoveAllPostEffectsData data) => RoundController.I.GetArcherByLocation(data.From).RemoveAllPostEffects();
}

public sealed class OnForceEndPostEffectsChannel : EventChannel<OnForceEndPostEffectsData>
{
    protected override bool IsPossible(OnForceEndPostEffectsData data) => Rival.Knows(data.From);

    protected override void Apply(OnForceEndPostEffectsData data) => RoundController.I.GetArcherByLocation(data.From).ForceEndPostEffects();
}

public sealed class DropHatChannel : RecordChannel<Location>
{
    protected override bool IsPossible(Location data) => Rival.Knows(data);

    protected override void Apply(Location data) => RoundController.I.GetArcherByLocation(data).Body.DropItems();
}
