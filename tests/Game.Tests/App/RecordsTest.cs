using System.Reflection;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common.Async;
using PolyType;

namespace Kelthorn.Tests.App;

public sealed class RecordsTest
{
    /// <summary>Returns all types that the game can serialise.</summary>
    private static IEnumerable<Type> Kinds() => new[] { typeof(SavedRecords), typeof(Payloads) }
        .SelectMany(list => list.GetInterfaces())
        .Where(face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IShapeable<>))
        .Select(face => face.GenericTypeArguments[0])
        .Concat([typeof(Message), typeof(TimeredData), typeof(ArcherPullAimData)]);

    private static object Call(string method, Type kind, object argument)
    {
        try { return typeof(ByteUtilityExtensions).GetMethod(method)!.MakeGenericMethod(kind).Invoke(null, [argument])!; }
        catch (TargetInvocationException error) { throw error.InnerException!; }
    }

    [TestCaseSource(nameof(Kinds))]
    public void EveryRecordComesBackWhole(Type kind)
    {
        for (int seed = 0; seed < 5; seed++)
        {
            object record = new Filler(seed).Make(kind);
            object back = Call(nameof(ByteUtilityExtensions.FromBytes), kind, Call(nameof(ByteUtilityExtensions.ToBytes), kind, record));
            Assert.That(Difference.Between(record, back, kind.Name), Is.Null);
        }
    }

    [TestCaseSource(nameof(Kinds))]
    public void DamagedBytesAreReadOrRefusedInOneWay(Type kind)
    {
        byte[] good = (byte[])Call(nameof(ByteUtilityExtensions.ToBytes), kind, new Filler(1).Make(kind));
        var random = new Random(1);
        for (int i = 0; i < 2000; i++)
        {
            byte[] bad = [.. good[..random.Next(good.Length + 1)], .. good[random.Next(good.Length)..]];
            for (int changes = random.Next(4); changes > 0 && bad.Length > 0; changes--) bad[random.Next(bad.Length)] = (byte)random.Next(256);
            try { Call(nameof(ByteUtilityExtensions.FromBytes), kind, bad); }
            catch (BadRecordException) { }
        }
    }

    [Test]
    public void AllThatIsSentCanBePrepared() => Assert.That(ByteUtilityExtensions.PreparePayloads, Throws.Nothing);

    [Test]
    public void WhatAnotherPlayerSendsHasToBePossible()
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
    public void FixedLayoutsArePlainBytes()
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
    public void RecordsAreReadInTheBackground()
    {
        using var stage = new HeadlessStage();
        List<(string?, DeserializeStatus)> heard = [];
        void Read(byte[] bytes) => Tasks.StartAsync(bytes.FromBytesAsync<string>((text, status) => heard.Add((text, status))));
        Read("hello".ToBytes());
        Assert.That(stage.RunUntil(() => { Thread.Sleep(20); return heard.Count == 1; }, atMost: 9));
        Read([0xC1]);
        Assert.That(stage.RunUntil(() => { Thread.Sleep(20); return heard.Count == 2; }, atMost: 9));
        stage.Frames(2);
        Assert.That(heard, Is.EqualTo(new[] { ("hello", DeserializeStatus.Ok), (null, DeserializeStatus.Error) }));
    }
}
