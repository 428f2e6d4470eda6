/*
 * Runs one command of a command-line tool: the first argument selects it, and the others are
 * passed on as names or files. Most commands go to a new SoundLabCommands, while "facts" measures
 * WAV files right here. The exit code is 0 unless the recording check fails or no case matches.
 */
using Kelthorn.Tools.SoundLab;

// Without arguments, this is empty and the switch sees null, which leads to the help text.
var names = args.Skip(1).ToArray();
switch (args.FirstOrDefault())
{
    case "look": new SoundLabCommands().RenderEffects(names); break;
    case "play": new SoundLabCommands().RenderTunes(names); break;
    case "roll": new SoundLabCommands().DrawScore(names); break;
    case "check": new SoundLabCommands().CheckScores(names); break;
    case "tuning": new SoundLabCommands().PrintTuning(); break;
    case "mask": new SoundLabCommands().PrintAudibility(); break;
    // Uses just the first name, or null if there is none.
    case "scenes": new SoundLabCommands().RenderScenes(names.FirstOrDefault()); break;
    case "make": new SoundLabCommands().RenderAll(); break;
    // Matches only with exactly two names. With any other number, "heard" falls through to the
    // help text and exit code 1.
    case "heard" when names is [var log, var recording]: return new SoundLabCommands().CheckRecording(log, recording) ? 0 : 1;
    case "facts":
        // Prints rows without the table's header.
        foreach (var file in names) Console.WriteLine(MeasurementTable.FormatLine(Path.GetFileName(file), WavFile.Read(file)));
        break;
    default:
        Console.Error.WriteLine("""
            look NAME...      measures effects and saves them as WAV files, with a picture (look.png); "Wispling*" matches all names that start with it
            play NAME...      measures tunes and saves them as WAV files, with a picture (look.png)
            roll NAME         draws the score of a tune (look.png)
            check [NAME...]   looks for weaknesses in the scores, such as unresolved notes
            tuning            shows how far each instrument is out of tune, in cents
            mask              shows how well each effect can be heard over the music
            scenes [WORLD]    mixes a duel and a visit to the menu as players would hear them
            make              saves all effects, tunes and scenes as WAV files, with sheet.png and facts.txt
            facts FILE...     measures WAV files (16 bit, stereo, 48 kHz)
            heard LOG FILE    checks that a recording of the running game contains all sounds from its log, at the right time
            All files are saved in the folder "out".
            """);
        return 1;
}
return 0;
