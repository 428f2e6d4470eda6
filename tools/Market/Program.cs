using System.Globalization;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Tools.Market;
using Morvek.Common;

const int LongestAbsence = 30, ClockAheadBy = 100 * 24;     // hours
const float ClockIsWrong = 0.01f;

if (args is not [var first, var second] || !int.TryParse(first, out int days) || days < 1 || !int.TryParse(second, out int seed))
{
    Console.Error.WriteLine("dotnet run -c Release --project tools/Market -- DAYS SEED");
    return 2;
}

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
HashSet<string> faults = [];
using var stage = new HeadlessStage { AllowsFaults = true };
GameLogger.LogMessageReceived += Note;
Log.Received += Note;
Rnd.Seed(seed);

new SceneObject(nameof(Localization)).Add<Localization>();
new SceneObject(nameof(TimeManager)).Add<TimeManager>().Initialize();
var visitor = new Visitor();
TimedStall[] stalls = [.. ShopState.Stalls.OfType<TimedStall>()];
TurnTrial[] turns = [.. stalls.Where(TurnTrial.HasTurns).Select(stall => new TurnTrial(stall, faults))];
var free = new FreeTrial(stalls, faults);
var chests = new ChestTrial(stalls);
foreach (var stall in stalls) stall.StartTimer();

int visits = 0, wrongClocks = 0;
for (int hours = 0; hours < days * 24;)
{
    int absence = Rnd.Random(1, LongestAbsence);
    hours += absence;
    Visit(absence);
    if (!Rnd.Chance(ClockIsWrong)) continue;
    Visit(ClockAheadBy);
    wrongClocks++;
    stage.Stage.NotifyInterruption(0);    // the clock asks for the time, and all that was shown lies in the future now
    Visit(0);
}

Console.WriteLine($"{visits} visits in {days} days, {visitor.Bought} things bought, {wrongClocks} times the clock was wrong");
bool isTrue = free.Print() & chests.Print();
foreach (var turn in turns) Console.WriteLine(turn);
foreach (string fault in faults) Console.WriteLine(fault);
return isTrue && faults.Count == 0 ? 0 : 1;

void Visit(int hoursLater)
{
    visits++;
    stage.Frame(hoursLater * 3600 + 2);
    foreach (var stall in stalls.Where(static stall => stall.IsResetDue || stall.TimeLeft > stall.Period)) faults.Add($"{stall.Section.SectionName} stands still");
    free.TakeAll();
    visitor.Buy(faults);
}

void Note(string text, string line, LogLevel level)
{
    if (level is LogLevel.Error or LogLevel.Exception) faults.Add($"{text}{line}");
}
