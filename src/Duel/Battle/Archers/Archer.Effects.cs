using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

// Status effects, such as fire, ice and poison.
public sealed partial class Archer
{
    private readonly List<PostEffect> postEffects = [];

    /// <summary>The archer's exclusive status effect (see <see cref="PostEffect.Single"/>), or null. A new one replaces it.</summary>
    private PostEffect? singleEffect;

    /// <summary>
    /// The archer's status effects, at most one per source. Doesn't include an exclusive effect (see <see cref="PostEffect.Single"/>).
    /// </summary>
    public IReadOnlyList<PostEffect> PostEffects => postEffects;

    public IEnumerable<PostEffect> AllPostEffects => singleEffect is null ? postEffects : postEffects.Append(singleEffect);

    /// <summary>
    /// Number of status effects that are currently acting on the archer. The archer's turn doesn't continue until this is 0.
    /// </summary>
    public int PostEffectActions { get; private set; }

    public void AddPostEffect(PostEffect effect)
    {
        PostEffectAdded.Raise(effect.SourceType);
        if (effect.Single)
        {
            singleEffect?.Detach();
            singleEffect = effect;
        }
        else
        {
            if (postEffects.Find(other => other.SourceType == effect.SourceType) is { } former)
                RemovePostEffect(former);
            postEffects.Add(effect);
        }
        effect.AttachTo(this);
    }

    public void RemovePostEffect(PostEffect effect)
    {
        if (!RoundController.Exists) return;
        if (effect.Single)
        {
            singleEffect?.Detach();
            singleEffect = null;
        }
        else if (postEffects.Remove(effect)) effect.Detach();
    }

    /// <summary>Removes all status effects except an exclusive one (see <see cref="PostEffect.Single"/>).</summary>
    public void RemoveAllPostEffects()
    {
        while (postEffects is [var first, ..])
        {
            postEffects.RemoveAt(0);
            first.Detach();
        }
    }

    /// <summary>
    /// Moves a status effect to another archer, replacing any effect from the same source. Only <see cref="KeepType.Givable"/> effects can
    /// be moved.
    /// </summary>
    public static void RemoteTransfer(Archer from, Archer to, uint effectId)
    {
        var moved = from.postEffects.Find(effect => effect.Id == effectId && effect.KeepType == KeepType.Givable);
        if (moved is null) return;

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

    /// <summary>
    /// Makes the archer's turn wait while a status effect acts on them. Call <see cref="EndPostEffectAction"/> when the effect has
    /// finished.
    /// </summary>
    public void BeginPostEffectAction() => PostEffectActions++;

    /// <summary>Called when a status effect has finished acting on the archer. The archer's turn continues after the last one.</summary>
    public void EndPostEffectAction()
    {
        if (PostEffectActions == 0 || --PostEffectActions > 0) return;
        TurnController.I.OnPostEffectEnd(Location);
    }

    /// <summary>Applies all status effects at the start of the archer's turn.</summary>
    public void BeginPostEffectsTurn()
    {
        // Keeps the count above 0 until all effects have started, even if the first one ends immediately.
        PostEffectActions = 1;
        singleEffect?.OnTurnBegin();
        // Wounds act last, because the opponent's client has to wait for the message about their damage.
        foreach (var effect in postEffects.OrderBy(static effect => effect is DamagePostEffect).ToArray())
        {
            if (IsDead) break;                              // the next effect might heal the archer again
            effect.OnTurnBegin();
        }

        if (PostEffectActions == 1) this.LogMatchmaking("OnTurnBegin -- mPostEffectCounter == 0");
        EndPostEffectAction();
    }

    /// <summary>Reduces the turns left on all <see cref="PostEffects"/> by one, regardless of when they normally count down.</summary>
    public void ForceEndPostEffects()
    {
        foreach (var effect in postEffects.ToArray()) effect.OnTurnEnd(force: true);
    }

    /// <summary>Removes the status effects that the training dummy kept when it was revived, and resets <see cref="Revived"/>.</summary>
    public void ClearRevivedEffects()
    {
        foreach (var effect in postEffects.ToArray()) RemovePostEffect(effect);
        Revived = false;
    }

    private void EndPostEffectsTurn()
    {
        singleEffect?.OnTurnEnd(force: false);
        foreach (var effect in postEffects.ToArray()) effect.OnTurnEnd(force: false);
    }
}
