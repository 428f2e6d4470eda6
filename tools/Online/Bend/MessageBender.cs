using Kelthorn.Multiplayer;
using Kelthorn.Serialization;

namespace Kelthorn.Tools.Online;

/// <summary>Makes wrong messages out of right ones.</summary>
internal sealed class MessageBender(Random random)
{
    private readonly RecordBender records = new(random);
    private readonly List<(MsgCodeName Code, byte[]? Data)> seen = [];

    /// <summary>All that a message can be turned into, from noise to one that only a rule of the battle refuses.</summary>
    /// <param name="right">As it came.</param>
    public byte[] Bend(byte[] right)
    {
        if (random.Next(16) == 0) return AddNoise(right);
        var message = MsgProvider.Parse(right);
        if (message.Type == MessageType.ResendPls) return right;
        if (seen.Count < 1000) seen.Add((message.Name, message.Data));
        else seen[random.Next(seen.Count)] = (message.Name, message.Data);
        // Any that has ever come: by now it is another turn.
        var (code, data) = seen[random.Next(seen.Count)];
        if (random.Next(8) == 0) code = (MsgCodeName)random.Next(MsgCodeNameInfo.Count);
        // Out of the row, so that the right ones still count.
        var wrong = new Message(MessageType.NonReliable, code, message.Num, message.RoomId, Bend(code, data));
        if (random.Next(16) == 0) wrong = wrong with { Type = (MessageType)random.Next(7), Num = message.Num + (uint)random.Next(-50, 50) };
        // That would be the end of the battle, and nothing to refuse.
        return wrong.Name == MsgCodeName.Surrender ? right : MsgProvider.Serialize(wrong);
    }

    private byte[]? Bend(MsgCodeName code, byte[]? data)
    {
        if (data is null || random.Next(10) == 0) return random.Next(4) == 0 ? null : data;
        if (!MsgRouter.GetChannel(code).IsTimed) return records.Bend(data);
        if (data.Length < 6) return data;
        var timed = data.FromBytes<TimeredData>();
        byte[]? payload = timed.SubData;
        if (payload is not null) payload = code == MsgCodeName.ArcherPullAim ? AddNoise(payload) : records.Bend(payload);
        float time = random.Next(20) == 0 ? random.Next(-10, 1000) : timed.Time;
        return new TimeredData(time, code, payload).ToBytes();
    }

    private byte[] AddNoise(byte[] bytes)
    {
        byte[] changed = bytes[..random.Next(bytes.Length / 2, bytes.Length + 1)];
        for (int i = random.Next(4); i >= 0 && changed.Length > 0; i--) changed[random.Next(changed.Length)] = (byte)random.Next(256);
        return changed;
    }
}
