using System.Reflection;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common.Async;
using PolyType;

namespace Kelthorn.Tests.App;

public sealed class SerializationTest
{
    /// <summary>Returns all types that the game can serialise.</summary>
    private static IEnumerable<Type> GetSerializableTypes() => new[] { typeof(SavedRecords), typeof(Payloads) }
        .SelectMany(list => list.GetInterfaces())
        .Where(contract => contract.IsGenericType && contract.GetGenericTypeDefinition() == typeof(IShapeable<>))
        .Select(contract => contract.GenericTypeArguments[0])
        .Concat([typeof(Message), typeof(TimeredData), typeof(ArcherPullAimData)]);

    private static object Call(string method, Type type, object argument)
    {
        try { return typeof(ByteUtilityExtensions).GetMethod(method)!.MakeGenericMethod(type).Invoke(null, [argument])!; }
        catch (TargetInvocationException error) { throw error.InnerException!; }
    }

    [TestCaseSource(nameof(GetSerializableTypes))]
    public void EveryRecordSurvivesSerialization(Type type)
    {
        for (int seed = 0; seed < 5; seed++)
        {
            object record = new TestObjectFactory(seed).Create(type);
            object copy = Call(nameof(ByteUtilityExtensions.FromBytes), type, Call(nameof(ByteUtilityExtensions.ToBytes), type, record));
            Assert.That(ObjectComparer.FindDifference(record, copy, type.Name), Is.Null);
        }
    }

    [TestCaseSource(nameof(GetSerializableTypes))]
    public void DamagedBytesNeverCauseAnUnexpectedException(Type type)
    {
        byte[] good = (byte[])Call(nameof(ByteUtilityExtensions.ToBytes), type, new TestObjectFactory(1).Create(type));
        var random = new Random(1);
        for (int i = 0; i < 2000; i++)
        {
            byte[] bad = [.. good[..random.Next(good.Length + 1)], .. good[random.Next(good.Length)..]];
            for (int changes = random.Next(4); changes > 0 && bad.Length > 0; changes--) bad[random.Next(bad.Length)] = (byte)random.Next(256);
            try { Call(nameof(ByteUtilityExtensions.FromBytes), type, bad); }
            catch (BadRecordException) { }
        }
    }

    [Test]
    public void AllPayloadTypesCanBePrepared() => Assert.That(ByteUtilityExtensions.PreparePayloads, Throws.Nothing);

    [Test]
    public void InvalidValuesFromAnotherPlayerAreRejected()
    {
        Assert.That(() => float.NaN.ToBytes().FromBytes<float>(), Throws.TypeOf<BadRecordException>());
        Assert.That(() => ((Side)7).ToBytes().FromBytes<Side>(), Throws.TypeOf<BadRecordException>());
        Assert.That(() => new string('a', 300_000).ToBytes().FromBytes<string>(), Throws.TypeOf<BadRecordException>());
        Assert.That(() => new TimeredData(float.NaN, MsgCodeName.Chat).ToBytes().FromBytes<TimeredData>(), Throws.TypeOf<BadRecordException>());
        Assert.That(
            () => new Message(MessageType.Reliable, (MsgCodeName)MsgCodeNameInfo.Count, 0, 0).ToBytes().FromBytes<Message>(),
            Throws.TypeOf<BadRecordException>());
        Assert.That(() => new Version(1, 2).ToBytes(), Throws.TypeOf<NotSupportedException>(), "only listed types can be serialised");
    }

    [Test]
    public void SomeMessagesHaveAFixedByteLayout()
    {
        var message = new Message(MessageType.ResendPls, MsgCodeName.Surrender, 0x01020304, 0x0A0B0C0D, [9]);
        Assert.That(message.ToBytes(), Is.EqualTo(new byte[] { 6, 44, 0, 4, 3, 2, 1, 0x0D, 0x0C, 0x0B, 0x0A, 9 }));
        Assert.That((message with { Data = [] }).ToBytes().FromBytes<Message>().Data, Is.Null);
        Assert.That(() => new byte[10].FromBytes<Message>(), Throws.TypeOf<BadRecordException>());

        Assert.That(new TimeredData(1, MsgCodeName.Chat).ToBytes(), Is.EqualTo(new byte[] { 0, 0, 0x80, 0x3F, 45, 0 }));
        Assert.That(new byte[6].FromBytes<TimeredData>().SubData, Is.Null);

        Assert.That(new ArcherPullAimData(new(Side.Right, 2), 1, null).ToBytes(), Is.EqualTo(new byte[] { 1, 2, 0, 0, 0x80, 0x3F }));
        foreach (var (length, aims) in new[] { (6, 0), (9, 0), (14, 2), (15, 2) })
            Assert.That(new byte[length].FromBytes<ArcherPullAimData>().ListAims, Has.Count.EqualTo(aims), $"{length} bytes");
    }

    [Test]
    public void RecordsCanBeReadInTheBackground()
    {
        using var stage = new HeadlessStage();
        List<(string?, DeserializeStatus)> results = [];
        void Read(byte[] bytes) => Tasks.StartAsync(bytes.FromBytesAsync<string>((text, status) => results.Add((text, status))));
        Read("hello".ToBytes());
        Assert.That(stage.RunUntil(() => { Thread.Sleep(20); return results.Count == 1; }, timeout: 9));
        Read([0xC1]);
        Assert.That(stage.RunUntil(() => { Thread.Sleep(20); return results.Count == 2; }, timeout: 9));
        stage.Frames(2);
        Assert.That(results, Is.EqualTo(new[] { ("hello", DeserializeStatus.Ok), (null, DeserializeStatus.Error) }));
    }
}
