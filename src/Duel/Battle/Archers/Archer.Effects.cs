using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

// What stays on him for some turns.
public sealed partial class Archer
{
    private readonly List<PostEffect> postEffects = [];
    private PostEffect? single;

    /// <summary>One for each source. The one that stands alone is not among them.</summary>
    public IReadOnlyList<PostEffect> PostEffects => postEffects;

    public IEnumerable<PostEffect> AllPostEffects => single is null ? postEffects : postEffects.Append(single);

    /// <summary>Effects that are at work on him at this moment.</summary>
    public int PostEffectActions { get; private set; }

    public void AddPostEffect(PostEffect effect)
    {
        PostEffectAdded.Raise(effect.SourceType);
        if (effect.Single)
        {
            single?.Detach();
            single = effect;
        }
        else
        {
            if (postEffects.Find(other => other.SourceType == effect.SourceType) is { } former) RemovePostEffect(former);
            postEffects.Add(effect);
        }
        effect.AttachTo(this);
    }

    public void RemovePostEffect(PostEffect effect)
    {
        if (!RoundController.Exists) return;
        if (effect.Single)
        {
            single?.Detach();
            single = null;
        }
        else if (postEffects.Remove(effect)) effect.Detach();
    }

    /// <summary>The one that stands alone stays.</summary>
    public void RemoveAllPostEffects()
    {
        while (postEffects is [var first, ..])
        {
            postEffects.RemoveAt(0);
            first.Detach();
        }
    }

    /// <summary>An effect passes from one archer to another, in place of his own of that kind.</summary>
    public static void RemoteTransfer(Archer from, Archer to, uint effectId)
    {
        if (from.postEffects.Find(effect => effect.Id == effectId && effect.KeepType == KeepType.Givable) is not { } moved) return;
        from.postEffects.Remove(moved);
        if (to.postEffects.Find(effect => effect.SourceType == moved.SourceType) is { } former)
        {
            to.postEffects.Remove(former);
            former.Detach();
        }
        to.postEffects.Add(moved);
        moved.TransferTo(to);
    }

    public bool IsPostEffectOnWispling(EffectSourceType source) => postEffects.Exists(effect => effect.SourceType == source);

    /// <summary>An effect starts to do something to him; his turn waits for <see cref="EndPostEffectAction"/>.</summary>
    public void BeginPostEffectAction() => PostEffectActions++;

    public void EndPostEffectAction()
    {
        if (PostEffectActions == 0 || --PostEffectActions > 0) return;
        TurnController.I.OnPostEffectEnd(Location);
    }

    /// <summary>All effects do what they do at the beginning of his turn.</summary>
    public void BeginPostEffectsTurn()
    {
        PostEffectActions = 1;                          // his own, so that one which is over at once doesn't end them all
        single?.OnTurnBegin();
        foreach (var effect in postEffects.ToArray()) effect.OnTurnBegin();
        if (PostEffectActions == 1) this.LogMatchmaking("OnTurnBegin -- mPostEffectCounter == 0");
        EndPostEffectAction();
    }

    /// <summary>All effects but the one that stands alone count down, whatever they wait for.</summary>
    public void ForceEndPostEffects()
    {
        foreach (var effect in postEffects.ToArray()) effect.OnTurnEnd(force: true);
    }

    /// <summary>The training doll begins anew.</summary>
    public void ClearRevivedEffects()
    {
        foreach (var effect in postEffects.ToArray()) RemovePostEffect(effect);
        Revived = false;
    }

    private void EndPostEffectsTurn()
    {
        single?.OnTurnEnd(force: false);
        foreach (var effect in postEffects.ToArray()) effect.OnTurnEnd(force: false);
    }
}
