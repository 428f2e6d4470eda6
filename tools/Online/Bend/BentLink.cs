using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Online;

/// <summary>With each right message of the other game come wrong ones, as from a player who has changed his game.</summary>
internal sealed class BentLink : RelayedLink
{
    private readonly MessageBender bender;
    private readonly int lies;
    private bool isImpossible;

    /// <param name="link">The right one.</param>
    /// <param name="lies">For each right message.</param>
    /// <param name="seed">Decides what is wrong with them.</param>
    public BentLink(IRealtime link, int lies, int seed) : base(link)
    {
        (bender, this.lies) = (new(new(seed)), lies);
        link.EventReceived += Pass;
    }

    public override event Action<byte, byte[]>? EventReceived;

    /// <summary>So many wrong ones have come.</summary>
    public int Count { get; private set; }

    /// <summary>After each frame's messages the battle has to be a possible one.</summary>
    public override void Pump()
    {
        base.Pump();
        if (isImpossible || PossibleState.FindFault() is not { } fault) return;
        isImpossible = true;
        GameLogger.LogError($"Impossible: {fault}", LogChannel.Matchmaking);
    }

    private void Pass(byte code, byte[] data)
    {
        EventReceived?.Invoke(code, data);
        for (int i = 0; i < lies; i++, Count++) EventReceived?.Invoke(code, bender.Bend(data));
    }
}
