using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Assigns IDs to status effects, starting from 1 in each round.</summary>
public sealed class EffectCounter : MonoSingleton<EffectCounter>
{
    private readonly IDCounter ids = new();

    /// <summary>The most recently assigned ID.</summary>
    public uint LastId => ids.CurId;

    public void AssignId(PostEffect effect) => effect.Id = ids.GetNewId();

    protected override void Dispose() { }
}
