using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

/// <summary>Applies changes to an archer and sends them to the opponent's client, if there is one.</summary>
public sealed class ArcherNetworkNotifier(Archer archer) : IArcherNotifier
{
    /// <summary>
    /// Minimum time between two aim messages, in seconds. Each message contains all aim directions since the previous one.
    /// </summary>
    private const float PullInterval = 0.5f;

    private readonly Queue<OnDmgDoneToArcherData> pendingHits = [];
    private readonly List<float> pendingAims = [];
    private float lastPullTime;

    public void AddPostEffect(PostEffect effect)
    {
        // Created first, because the effect may act and count down as soon as it is added.
        var message = new OnPostEffectAddedData(archer.Location, effect.GetStuff(), effect.GetSubData());
        archer.AddPostEffect(effect);
        SendHits();
        MsgRouter.Send(MsgCodeName.OnPostEffectAdded, message);
    }

    public void RemoveAllPostEffects()
    {
        archer.RemoveAllPostEffects();
        MsgRouter.Send(MsgCodeName.OnRemoveAllPostEffects, new OnRemoveAllPostEffectsData(archer.Location));
    }

    public void ForceEndPostEffects()
    {
        archer.ForceEndPostEffects();
        MsgRouter.Send(MsgCodeName.OnForceEndPostEffects, new OnForceEndPostEffectsData(archer.Location));
    }

    public void TransferPostEffects(Archer from, Archer to)
    {
        while (from.PostEffects.FirstOrDefault(static effect => effect.KeepType == KeepType.Givable) is { } effect)
        {
            Archer.RemoteTransfer(from, to, effect.Id);
            MsgRouter.Send(MsgCodeName.OnEffectTransf, new OnPostEffectTransferedData(from.Location, to.Location, effect.Id));
        }
    }

    public void Interact(ElectroAction action)
    {
        archer.Interact(action);
        MsgRouter.Send(MsgCodeName.OnInteractWithArcher, new OnInteractWithArcherData(archer.Location, action));
    }

    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum)
    {
        float dealt = archer.DealDamage(amount, data, part, partNum);
        pendingHits.Enqueue(new(archer.Location, new Damage(amount), data, part, partNum));
        Tasks.RunNextFrame(SendHits);
        return dealt;
    }

    public void SendHits()
    {
        while (pendingHits.TryDequeue(out var hit)) MsgRouter.Send(MsgCodeName.OnDmgDoneToArcher, hit);
    }

    public void RestoreHealth(float amount)
    {
        archer.RestoreHealth(amount);
        MsgRouter.Send(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(archer.Location, amount));
    }

    /// <summary>Damages the shield without sending a message, because <see cref="ShieldDamageReceiver"/> already does that.</summary>
    public void DamageShield(float amount) => archer.DamageShield(amount);

    public void BeginAim()
    {
        archer.BeginAim();
        MsgRouter.Send(MsgCodeName.ArcherBeginAim, new ArcherBeginAimData(archer.Location, ObstaclesController.I.GetTurnData(), BirdsController.GetPosData()));
    }

    public void PullAim(float aim, float pull)
    {
        archer.PullAim(archer.AimAngleOffset + aim, pull);
        pendingAims.Add(archer.AimBlend);
        if (Time.Now <= lastPullTime + PullInterval) return;
        lastPullTime = Time.Now;
        MsgRouter.Send(MsgCodeName.ArcherPullAim, new ArcherPullAimData(archer.Location, archer.AimPower, [.. pendingAims]));
        pendingAims.Clear();
    }

    public void EndAim()
    {
        archer.EndAim();
        MsgRouter.Send(MsgCodeName.ArcherEndAim, archer.Location);
    }

    public void Shoot(float aim, float pull) => archer.ShootAndSend(aim, pull, archer.Body.ArrowPosition);

    public void ChangeArrow(ArrowheadType type)
    {
        archer.ChangeArrow(type);
        MsgRouter.Send(MsgCodeName.OnArrowChanged, new OnArrowChangedData(archer.Location, type));
    }
}
