using System.Net;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>What the operator reads. Faults and refusals can come by the thousand, so each kind is told with its number, once a minute.</summary>
internal sealed class Journal(Action<LogLevel, string>? write)
{
    /// <summary>Addresses of which it is counted who was refused most.</summary>
    private const int MostAddresses = 10_000;

    private readonly Lock sync = new();
    private readonly Dictionary<string, Fault> faults = [];
    private readonly Dictionary<string, int> refusals = [];
    private readonly Dictionary<IPAddress, int> refused = [];

    public void Tell(string text, LogLevel level = LogLevel.Information) => write?.Invoke(level, text);

    /// <summary>The first of its kind is told at once.</summary>
    public void Add(LogLevel level, string kind, string text)
    {
        lock (sync)
        {
            if (faults.TryGetValue(kind, out var known))
            {
                known.Again++;
                return;
            }
            faults[kind] = new(level, text);
        }
        Tell(text, level);
    }

    public void Refuse(string why, IPAddress? whom)
    {
        lock (sync)
        {
            refusals[why] = refusals.GetValueOrDefault(why) + 1;
            if (whom is not null && (refused.Count < MostAddresses || refused.ContainsKey(whom))) refused[whom] = refused.GetValueOrDefault(whom) + 1;
        }
    }

    /// <summary>What has been counted since the last time.</summary>
    public void TellCounts()
    {
        lock (sync)
        {
            foreach (var (kind, fault) in faults.ToArray())
            {
                if (fault.Again == 0) faults.Remove(kind);
                else Tell($"{fault.Again} times more: {fault.Text}", fault.Level);
                fault.Again = 0;
            }
            if (refusals.Count == 0) return;
            string most = refused.Count == 0 ? "" : $"; most often {refused.MaxBy(static it => it.Value).Key}";
            Tell($"Turned away: {string.Join(", ", refusals.OrderByDescending(static it => it.Value).Select(static it => $"{it.Value} ({it.Key})"))}{most}", LogLevel.Warning);
            refusals.Clear();
            refused.Clear();
        }
    }

    private sealed class Fault(LogLevel level, string text)
    {
        public LogLevel Level => level;

        public string Text => text;

        public int Again { get; set; }
    }
}
