local Goal = 584

function ReceiveMessage(code)
	if code == Goal and shoots(self) then
		play(self, "VFX_tiger2021")
	end
end
