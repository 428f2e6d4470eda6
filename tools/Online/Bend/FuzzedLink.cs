using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Online;

/// <summary>Simulates an opponent with a modified client by adding invalid messages to the incoming ones.</summary>
internal sealed class FuzzedLink : RelayedLink
{
    private readonly MessageFuzzer fuzzer;
    private readonly int invalidMessageRate;

    /// <summary>Whether an invalid battle state has been logged. Only the first one is.</summary>
    private bool hasLoggedError;

    /// <param name="link">The link that receives the valid messages.</param>
    /// <param name="invalidMessageRate">Number of invalid messages to add after each valid one.</param>
    /// <param name="seed">Random seed for the invalid messages.</param>
    public FuzzedLink(IRealtime link, int invalidMessageRate, int seed) : base(link)
    {
        fuzzer = new(new(seed));
        this.invalidMessageRate = invalidMessageRate;
        link.EventReceived += Pass;
    }

    public override event Action<byte, byte[]>? EventReceived;

    /// <summary>Number of invalid messages added so far.</summary>
    public int InvalidMessageCount { get; private set; }

    /// <summary>Handles new messages, then checks that the battle state is still valid.</summary>
    public override void Pump()
    {
        base.Pump();
        if (hasLoggedError || BattleInvariants.FindViolation() is not { } fault) return;
        hasLoggedError = true;
        GameLogger.LogError($"Impossible: {fault}", LogChannel.Matchmaking);
    }

    private void Pass(byte code, byte[] data)
    {
        EventReceived?.Invoke(code, data);
        for (int i = 0; i < invalidMessageRate; i++, InvalidMessageCount++) EventReceived?.Invoke(code, fuzzer.Fuzz(data));
    }
}
