using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Numbers the effects that stay on archers, from 1 in each round.</summary>
public sealed class EffectCounter : MonoSingleton<EffectCounter>
{
    private readonly IDCounter ids = new();

    /// <summary>That was handed out.</summary>
    public uint LastId => ids.CurId;

    public void AssignId(PostEffect effect) => effect.Id = ids.GetNewId();

    protected override void Dispose() { }
}
