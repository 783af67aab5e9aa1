@echo off
rem Builds the game when something has changed, and starts it. Arguments go to the game.
setlocal
set DOTNET_NOLOGO=1
where dotnet >nul 2>nul
if errorlevel 1 (
	echo The .NET 10 SDK is needed: see README.md
	pause
	exit /b 1
)
if not exist "%~dp0out" mkdir "%~dp0out"
rem The stamp has the time at which the last good build began. A folder's own time tells of files that are gone.
set "here=%~dp0"
if exist "%~dp0out\game\penalty.exe" if exist "%~dp0out\game\built" powershell -NoProfile -Command "Set-Location -LiteralPath $env:here; $last = (Get-Item out/game/built).LastWriteTime; exit @(@(Get-Item src, Directory.*.props) + @(Get-ChildItem src -Recurse) | Where-Object { $_.LastWriteTime -gt $last }).Count" && goto start
echo Building the game. The first time this takes a minute or two ...
type nul >"%~dp0out\building"
rem For x64 on every machine: ARM ones run that too. It brings its own runtime, as theirs may be another kind.
dotnet publish "%~dp0src\desktop" -c Release -r win-x64 --self-contained true -p:PublishReadyToRun=true -o "%~dp0out\game" -v q --nologo
if errorlevel 1 (
	pause
	exit /b 1
)
move /y "%~dp0out\building" "%~dp0out\game\built" >nul
:start
start "" "%~dp0out\game\penalty.exe" %*
