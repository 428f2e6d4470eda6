using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Online;

/// <summary>Simulates an opponent with a modified game, by adding invalid messages to those that arrive.</summary>
internal sealed class BentLink : RelayedLink
{
    private readonly MessageBender bender;
    private readonly int lies;

    /// <summary>Whether an impossible state has been logged. Any others are then ignored.</summary>
    private bool isImpossible;

    /// <param name="link">The link that receives the valid messages.</param>
    /// <param name="lies">Number of invalid messages to add after each valid one.</param>
    /// <param name="seed">Random seed of the invalid messages.</param>
    public BentLink(IRealtime link, int lies, int seed) : base(link)
    {
        bender = new(new(seed));
        this.lies = lies;
        link.EventReceived += Pass;
    }

    public override event Action<byte, byte[]>? EventReceived;

    /// <summary>Number of invalid messages added so far.</summary>
    public int Count { get; private set; }

    /// <summary>Handles new messages, then checks that the battle is still in a possible state.</summary>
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
